#pragma once

#include "core/Prelude.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"

#include <functional>

namespace game {

/// Notices a player who does nothing, and one who comes back.
class InactiveController : public Object {
public:
    static constexpr double SHORTEST_DELAY_MS = 10'000;

    /// `onIdle` comes after every `delayMs` in the foreground without a touch or a key, and `onReturn` with the next
    /// one. A return to the foreground is one, too, but brings `onIdle` only after as long: a window is minimised for a
    /// moment all day.
    static void init(double delayMs, std::function<void()> onIdle, std::function<void()> onReturn);

private:
    void onAction();
    void onDeactivate();
    void onActivate();
    bool wasAway();

    Ref<Timer> _timer;
    std::function<void()> _onIdle, _onReturn;
    double _seenAtMs = wallMs(); ///< the player; since 1970
};

/// What the game does then: a player on Facebook with nothing open is asked to invite friends, if there is anybody
/// left.
void inviteIdlePlayer();

} // namespace game
