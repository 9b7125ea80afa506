#pragma once

#include "player/catalog/Booster.h"

#include <span>
#include <vector>

namespace game {

/// A tab of the booster shop.
struct ShopTab {
    /// All, the subscription on offer, the boosters.
    static std::span<const ShopTab> all();

    const char* title; ///< a token
    const char* texture;
    const char* pressedTexture;
    /// What it lists for the player now, from the top.
    std::vector<Booster*> (*contents)();
};

} // namespace game
