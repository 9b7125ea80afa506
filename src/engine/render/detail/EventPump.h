#pragma once

#include "engine/base/Geometry.h"
#include "engine/input/KeyEvent.h"

#include <cstdint>
#include <optional>
#include <vector>

union SDL_Event;

namespace eng {

class Window;

/// Hands what happens in the window to input() and app(), in stage coordinates, and keeps the window's cursor right.
class EventPump {
public:
    explicit EventPump(Window& window) : _window(window) {}

    /// Once before each frame.
    void pump();

private:
    struct KeyPress {
        Key code;
        bool repeat;
    };

    void handle(const SDL_Event& event);
    void handleWindow(const SDL_Event& event);
    void handleMouse(const SDL_Event& event);
    void handleFinger(const SDL_Event& event);
    void handleWheel(const SDL_Event& event);
    void handleKeyDown(const SDL_Event& event);
    void scroll(Point way);
    void passKeyPress(const char* text);
    void updateCursor();
    Point toStage(Point inWindow) const;

    Window& _window;
    std::optional<KeyPress> _keyPress;                 ///< waits for its text, which comes as an event of its own
    std::vector<std::optional<std::int64_t>> _fingers; ///< the system's ids, by our own
    std::optional<Point> _mouse;                       ///< none while it is outside the window
    bool _mouseDown = false;
    bool _overHandCursor = false;
    int _framesUntilLook = 0;
};

} // namespace eng
