#pragma once

#include "engine/formats/Value.h"

/// Mines and crafts for tests and the gallery. The game's own catalog has none.
namespace game::Showroom {

// The mine of the sample catalog. The sectors of its wheel are L L L B L B B B.
constexpr int MINE = 1;
constexpr int MINE_SPIN_PRICE = 30;
constexpr int MINE_COOLDOWN = 900; ///< seconds
constexpr int LOGS = 7;
constexpr int BARK = 3;

/// Fills the catalogs of mines and craft items and opens them; also in a game that was started, and again after every
/// restart. The keys of `mineFields` replace those of the mine's entry.
void openMines(const eng::Value& mineFields = {});
/// Wins the mine's five levels, with that many stars in all: 5 to 15.
void winMine(int stars);

} // namespace game::Showroom
