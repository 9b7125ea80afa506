#pragma once

#include "core/Prelude.h"
#include "engine/time/Timer.h"

#include <functional>

namespace game {

/// Notices a player who does nothing.
class InactiveController : public Object {
public:
    static constexpr double SHORTEST_DELAY_MS = 10'000;

    /// Calls back after every `delayMs` in the foreground without a touch or a key, and at each return to it after as
    /// long. A window is minimised for a moment all day.
    static void init(double delayMs, std::function<void()> callback);

private:
    void onAction();
    void onDeactivate();
    void onActivate();

    Ref<Timer> _timer;
    std::function<void()> _callback;
    int64_t _leftAtMs = 0;
};

/// What the game does then: a player on Facebook with nothing open is asked to invite friends, if there is anybody
/// left.
void inviteIdlePlayer();

} // namespace game
