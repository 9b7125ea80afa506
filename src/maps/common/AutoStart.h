#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

#include <functional>

namespace eng {
class TouchEvent;
}

namespace game {

/// The wait between the avatar's arrival and the start dialog that opens by itself. A touch that begins anywhere
/// calls it off, and so does a login that is under way at the end, or an active window of StartWindowsManager.
class AutoStart : public Object {
public:
    static constexpr double DELAY_MS = 3000;

    /// Nothing while it waits already.
    void start(std::function<void()> onExpiry);
    void cancel();

private:
    void onRootTouch(TouchEvent& event);

    int _timer = 0;
};

} // namespace game
