#pragma once

#include <string>

namespace game {

/// Keeps the screen on while any owner holds a lock. An owner counts once, however often it locks.
struct SleepLocks {
    static void disableSleep(const std::string& owner);
    static void enableSleep(const std::string& owner);

    /// Makes the device obey the locks again, after the background has overruled them.
    static void updateSleepMode();
};

} // namespace game
