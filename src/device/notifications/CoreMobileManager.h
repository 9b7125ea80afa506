#pragma once

#include <functional>

namespace game {

/// Works out what there will be to come back for, and when, and schedules a reminder of each.
struct CoreMobileManager {
    // The ids of the notifications.
    static constexpr int LIVES_ID = 100;
    static constexpr int WHEEL_ID = 200;
    static constexpr int MINE_WHEEL_ID = 300;

    /// The two kinds that the player may allow.
    struct Allowed {
        bool lives = true;
        bool others = true;
    };

    static void initAFKLocalPushes(Allowed allowed);

    /// The wheel of fortune says whether it wants its reminder; until it is asked here, it does not.
    static void setWheelCanPush(std::function<bool()> canPush);
};

} // namespace game
