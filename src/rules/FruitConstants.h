#pragma once

#include "rules/FruitList.h"

namespace game {

/// The fixed numbers of a level that are not colours or ranks: sizes, cell kinds, spawns, boosters, goals, timings.
inline namespace FruitConstants {

// The board. Its art is as large on every screen, and so is a cell.
inline constexpr int FIELD_MAX_SIZE = 9;
inline constexpr int FIELD_MAX_CELLS = FIELD_MAX_SIZE * FIELD_MAX_SIZE;
inline constexpr int CELL_WIDTH = 142;
inline constexpr double HALF_CELL = CELL_WIDTH / 2.0;
inline constexpr double ANIM_SCALE = 0.8;         ///< of the yellow and green super effects
inline constexpr double FRUIT_FLYING_SCALE = 0.5; ///< of an element that reaches its goal
inline constexpr int SKIN_FRUIT = 0, SKIN_CRYSTAL = 1;

// Codes whose number tells the stage. The names count stages, not lives.
inline constexpr int CLOUD_1 = 105, CLOUD_2 = 106, CLOUD_3 = 130; ///< 2, 1 and 3 lives
inline constexpr int AMULET_1 = 124, AMULET_2 = 125, AMULET_3 = 126;
inline constexpr int FRUIT_EFFECT_CHAIN_1 = 131, FRUIT_EFFECT_CHAIN_2 = 109,
                     FRUIT_EFFECT_CHAIN_3 = 110; ///< 3 to 1 lives
inline constexpr int ICE_EFFECT_2 = ICE_BLOCK;   ///< nothing here uses it
using FruitList::MAPLE;
inline constexpr int MAPLE2 = 151, MAPLE3 = 152; ///< with MAPLE: 3 to 1 leaves

constexpr bool isCloudCode(int code) {
    return isOneOf(code, CLOUD_1, CLOUD_2, CLOUD_3);
}
constexpr bool isChainCode(int code) {
    return isOneOf(code, FRUIT_EFFECT_CHAIN_1, FRUIT_EFFECT_CHAIN_2, FRUIT_EFFECT_CHAIN_3);
}

// Cell kinds: the values of a level's "ground".
inline constexpr int CELL_NONE = 0;
inline constexpr int CELL_SIMPLE = 1;
inline constexpr int CELL_DROP_DOWN = 2; ///< a tray: its element never falls out
inline constexpr int CELL_WHITE = 3;     ///< invisible; pieces fall through
inline constexpr int CELL_CLOUD = CLOUD_1;
inline constexpr int CELL_FLYING = 107;

// Road pictures: the values of a level's "ballGround". The first two add 0 to 3 quarter turns to their code.
inline constexpr int CELL_ROAD_NONE = 10, CELL_ROAD_1_0 = 110, CELL_ROAD_2_0 = 120, CELL_ROAD_3 = 13, CELL_ROAD_4 = 14,
                     CELL_ROAD_5 = 15;

// Spawn ids: the values of a level's "spawns".
inline constexpr int SPAWN_AIR = 1, SPAWN_WATER = 2, SPAWN_FIRE = 3, SPAWN_EARTH = 4;
inline constexpr int SPAWN = 5;         ///< plain generator
inline constexpr int SPAWN_DROP = 6;    ///< exit of runes
inline constexpr int SPAWN_BLOCKER = 7; ///< left empty by the start fill
inline constexpr int SPAWN_STAMP = 8, SPAWN_STAMP_RAND = 9;
inline constexpr int SPAWN_FROG = 10;
inline constexpr int SPAWN_BALL = 11, SPAWN_BALL_DROP = 12;
inline constexpr int SPAWN_BUTTERFLY = 13, SPAWN_CHEST = 14;
inline constexpr int SPAWN_SPIRIT = 15, SPAWN_SPIRIT_RAND = 16;
inline constexpr int SPAWN_VOODOO = 17;

// Boosters, and what a hit carries when no booster or no exploding element made it.
inline constexpr int BOOSTER_NONE = 0, BOOSTER_FIREBALL = 17, BOOSTER_TORNADO = 18, BOOSTER_FROZEN = 19,
                     BOOSTER_LIGHTING = 20;
inline constexpr int NO_BOOSTER = -1, NO_INITIATOR = -1;

// Goals and limits.
inline constexpr int VICTORY_CONDITION_COLLECT = 0, VICTORY_CONDITION_PULL_DONE = 1, VICTORY_CONDITION_BOSS = 2,
                     VICTORY_CONDITION_COMBINATION = 3;
inline constexpr int LOSE_TYPE_STEP = 0, LOSE_TYPE_TIME = 1;
inline constexpr int SCORE_MULTIPLIER = 1000, SCORE_DOMINO_MULTIPLIER = 100;
/// Seconds that a time piece adds, by its bonus counter.
inline constexpr int TIME_BONUS_FRUIT = 3, TIME_BONUS_FRUIT_G2 = 4, TIME_BONUS_FRUIT_G3 = 5;

// While the player thinks.
inline constexpr int ITEM_HINT_DELAY_MS = 5000, NEXT_IDLE_DELAY_MS = 3000, ITEM_BEEHIVE_DELAY_MS = 5000;
inline constexpr int IDLE_ITEMS_COUNT = 5;

} // namespace FruitConstants
} // namespace game
