#pragma once

#include "engine/formats/Value.h"

#include <map>

/// Mines and crafts for tests and the gallery. The game's own catalog has none.
namespace game::Showroom {

// The mine of the sample catalog. The sectors of its wheel are L L L B L B B B.
constexpr int MINE = 1;
constexpr int MINE_SPIN_PRICE = 30;
constexpr int MINE_COOLDOWN = 900; ///< seconds
constexpr int LOGS = 7;
constexpr int BARK = 3;

// Its buildings, with the level that opens them, their price, what they need and what they give.
constexpr int HOUSE = 40;    ///< 7, free, 3 logs: one more life
constexpr int BENCHS = 41;   ///< 7, 10 coins, 4 logs and 2 bark: lives come 5 minutes sooner
constexpr int GARDEN = 42;   ///< 12, 20 coins, 2 logs, 3 bark and 2 stones: a move
constexpr int FENCE = 43;    ///< 18, 20 coins, 6 logs: 5 seconds
constexpr int GAZEBO = 44;   ///< 25, 30 coins, 5 logs and 4 stones: 2 moves and 10 seconds
constexpr int SUNCLOCK = 45; ///< 40, 50 coins, 6 stones: 3 days as a VIP
// Those that follow open between level 46 and 150.
constexpr int ROCKS = 49;  ///< 73, 40 coins, 8 stones: 5 seconds
constexpr int DRAGON = 54; ///< the last
constexpr int STONES = 9;  ///< no mine yields them; 13 coins, where logs and bark cost 5

/// Fills the catalogs of mines and craft items and opens them; also in a game that was started, and again after every
/// restart. The keys of `mineFields` replace those of the mine's entry.
void openMines(const eng::Value& mineFields = {});
/// Wins the mine's five levels, with that many stars in all: 5 to 15.
void winMine(int stars);
/// Sets how many the player has of these resources and buildings, by their ids.
void giveCraftItems(const std::map<int, int>& counts);
/// The "items" of the sample catalog.
eng::Value craftItems();
/// The record of a set of its buildings, from the house to the gazebo.
eng::Value buildingSet();

} // namespace game::Showroom
