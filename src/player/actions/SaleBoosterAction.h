#pragma once

namespace game {

class Booster;

/// The sale of board boosters near the end of a level. It is switched off.
struct SaleBoosterAction {
    static constexpr bool active = false;
    static constexpr double discount = 0.5;
    static constexpr int leftSteps = 6; ///< it begins with this many moves left

    /// The discounted price of the unlocked shop pack or amulet of the same name; without one, the item's own.
    static int getSalePriceBooster(const Booster& booster); ///< nothing here calls it
};

} // namespace game
