#pragma once

#include "engine/display/Image.h"
#include "engine/tween/SchedulerItem.h"

#include <vector>

namespace eng {

/// An image that shows textures one after another, in the size of the first. A new clip is playing, but moves only
/// while it is on a scheduler: `scheduler().add(clip)`. Without textures it is 0 × 0 and one frame long.
class FrameClip : public Image, public SchedulerItem {
public:
    /// Raised at the end of every pass, after the last frame's full time.
    static constexpr const char* COMPLETE = "complete";

    FrameClip(std::vector<Ref<Texture>> textures, double fps);
    /// Also takes it off its scheduler.
    void dispose() override;
    void advance(double seconds) override;

    // Playing.
    /// Goes on; a clip that has ended starts from frame 0.
    void play();
    void pause();
    /// Back to frame 0.
    void stop();
    bool playing() const { return _playing; }
    /// Without it the clip ends on its last frame.
    bool loop() const { return _loop; }
    void setLoop(bool loop) { _loop = loop; }

    // Frames.
    int frame() const { return _frame; }
    /// Cut to the range; neither starts nor stops the clip.
    void setFrame(int frame);
    int frames() const { return static_cast<int>(_textures.size()); }
    double fps() const { return _fps; }
    /// 0 or less counts as 1.
    void setFps(double fps);
    /// Of one pass, in seconds.
    double duration() const { return frames() / _fps; }

private:
    void schedulerChanged() override { ++_changes; }
    void endPasses();
    void showPresentFrame();
    void show(int frame);

    std::vector<Ref<Texture>> _textures;
    double _fps = 1;
    double _time = 0; ///< in this pass
    int _frame = 0;
    unsigned _changes = 0; ///< grows with all that a handler may do to end the reports of a step
    bool _playing = true;
    bool _ended = false;
    bool _loop = true;
};

} // namespace eng
