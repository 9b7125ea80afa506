#pragma once

#include "engine/base/Dispatcher.h"

#include <cstdint>
#include <functional>

namespace eng {

class DisplayObject;

/// The switch of all that moves on the stage: touches, "frame" on display objects, tweens, clips and armatures.
/// Timers, files, HTTP and the application's own "frame" go on while it is stopped. A run begins with it stopped.
class Engine : public Dispatcher {
public:
    static constexpr std::string_view CONTEXT_CREATED = "contextCreated";

    Engine();
    ~Engine() override;

    /// In the next turn: makes the root, puts it at the back of the stage, calls `onCreated`, raises "contextCreated"
    /// and starts.
    void createRoot(std::function<Ref<DisplayObject>()> factory, std::function<void(DisplayObject*)> onCreated = {});
    DisplayObject* root() const { return _root; }
    /// There is a root, and a graphics context to draw it with.
    bool ready() const { return _ready; }
    /// Plays the loss of the graphics context, which a desktop never suffers.
    void loseContext();

    void start();
    void stop();
    bool running() const { return _running; }

    /// Frames a second, 1 to 120.
    double frameRate() const;
    void setFrameRate(double rate);
    /// Seconds that the latest engine frame stood for.
    double frameTime() const { return _frameTime; }
    /// Frames since the run began, with those in which the engine was stopped.
    std::int64_t frameCount() const;

private:
    friend class Loop;

    void fixFrameTime(double nowMs);

    Weak<DisplayObject> _root;
    bool _ready = false;
    bool _running = false;
    bool _justStarted = false;
    double _frameTime = 0;
    double _lastFrameMs = 0;
};

Engine& engine();

} // namespace eng
