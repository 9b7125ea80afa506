#pragma once

#include "shop/rewards/WheelPrizes.h"

#include <optional>

namespace game {

/// The books of the wheel of fortune, for the current network. A spin that was paid for is on the disk, first as a mark
/// and then as its prize, until that is granted. Each step is one write, so no end of the process loses or doubles it.
struct PaidSpins {
    struct Win {
        WheelPrize prize;
        bool retryUsed = false; ///< it was drawn for a video
    };

    /// A spin or a prize waits for the player.
    static bool isOwed() { return isBought() || win(); }
    /// A spin waits for its draw.
    static bool isBought();
    /// A prize that was drawn and not yet granted.
    static std::optional<Win> win();

    /// Exchanges a bought spin for its prize.
    static void spendOn(const WheelPrize& prize);
    /// Gives the prize up for the one that a video has earned.
    static void replaceBy(const WheelPrize& prize);
    /// Nothing without a prize.
    static void grant();
};

} // namespace game
