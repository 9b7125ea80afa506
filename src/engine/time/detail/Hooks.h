#pragma once

#include "engine/base/Dispatcher.h"

#include <functional>

namespace eng {

/// Where the other parts of the engine plug into the frame. Each sets its own when its single object is made; one that
/// is not set is skipped. In the order of a frame:
struct FrameHooks {
    /// The window hands its events to `input()` and `app()`.
    std::function<void()> pumpEvents;
    /// "frame" on display objects, while the engine runs. Listeners newer than the token wait for the next frame.
    std::function<void(double seconds, Token newest)> displayFrame;
    /// After the main scheduler, while the engine runs.
    std::function<void(double seconds)> advanceSkeletons;
    /// In every frame: the overlay is drawn while the engine is stopped, too.
    std::function<void()> draw;

    // The two ends of `engine().loseContext()`: at once, and after "contextCreated".
    std::function<void()> emptyTextures;
    std::function<void()> restoreTextures;
};

FrameHooks& frameHooks();

/// Called each time the listeners of "deactivate" have run.
void afterDeactivate(std::function<void()> hook);
/// Called once after "exiting", when the workers have finished and all single objects still exist.
void atRunEnd(std::function<void()> hook);

} // namespace eng
