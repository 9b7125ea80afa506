#pragma once

#include <functional>

namespace game {

/// The check for free storage before a download, and a cover that takes every touch.
struct GameUtils {
    static constexpr double STORAGE_RESERVE = 30 * 1024 * 1024; // bytes

    /// When the bytes and the reserve do not fit, shows an alert whose button calls onRefresh.
    static bool isAvailableStorageSpace(double neededBytes, std::function<void()> onRefresh);

    // Blocks all touches until activateGlobalTouch(), or for that long when a time is given.
    static void deactivateGlobalTouch(int autoReleaseMs = 0);
    static void activateGlobalTouch();
    static bool isTouchBlocked();
};

} // namespace game
