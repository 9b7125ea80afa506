#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "rules/Shape.h"
#include "rules/Slot.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string_view>
#include <vector>

// The parts of a level description, as the reader has checked them: every slot in them lies on the board.
namespace game {

/// The values of "gameType".
namespace LevelType {
inline constexpr std::string_view GAME_TYPE_STEP = "move", GAME_TYPE_TIME = "time", GAME_TYPE_BOSS = "boss",
                                  GAME_TYPE_RUNES = "comb", GAME_TYPE_DOMINO = "domino";
}

/// A code for each slot; all 0 when the level does not give the map.
struct LevelMap : SlotMap<int> {
    bool given = false; ///< even a map of zeros switches its feature on

    int count(int code) const { return static_cast<int>(std::count(begin(), end(), code)); }
    bool holds(int code) const { return count(code) > 0; }
    bool holdsRank(int rank) const {
        return std::any_of(begin(), end(), [rank](int code) { return rankFromType(code) == rank; });
    }
};

/// The match that a domino goal asks for.
struct CombinationParam {
    int id = 0;
    Shape type = Shape::Line3;
    int amount = 1;
    int color = COLOR_NONE; ///< none: any colour
};

/// One goal.
struct VictoryParam {
    int conditionId = VICTORY_CONDITION_COLLECT;
    int count = 0;
    int fruitId = 0; ///< what to collect, or what hurts the boss
    CombinationParam combination;
    std::vector<int> bossFruitIDs;
    int bossHitPoints = 0;
};

/// How many of something a level wants.
struct Quota {
    int min = 0; ///< on the board at a time
    int max = 0; ///< made in all; for chests, the pieces that one converts
    int period = 0;
    int interval = 0; ///< dolls: swaps between two of their moves
};

struct BombsConfig {
    int maxBomb = 0;  ///< none is drawn while this many are on the board
    int quantity = 0; ///< the counter of a new bomb
};

/// The settings of the element on one cell. Its own kind reads the keys beside "id", "x" and "y".
struct ElementEntry {
    Slot slot;
    int id = 0;
    bool isStorage = false;
    Value data;
};

/// A coloured wall on one side of a cell.
struct DoorLine {
    Direction side = NEAR_TOP;
    int color = COLOR_RED; ///< none: no button opens it
    bool drawn = true;
};

struct DoorEntry {
    Slot slot;
    std::vector<DoorLine> lines;
};

struct IceEntry {
    Slot slot;
    std::vector<Slot> group; ///< the ices that are collected together with this one
};

/// How a flying cell moves.
struct PlatformEntry {
    Slot slot;
    int period = 0;
    int speed = 0;
    std::vector<Slot> slaves;
    std::vector<Slot> path;
    bool endPoint = false;
    bool circleMove = false;
};

/// A generator or an exit of balls.
struct BallDropEntry {
    Slot slot;
    int id = 0;          ///< its spawn id
    double rotation = 0; ///< of the exit's arrow, in degrees
    Value data;          ///< the settings of a ball that is made here
};

/// What the tutorial reads, as the file has it.
struct TutorialData {
    static constexpr int STEPS = 6;

    bool helperCharacterHint = false;
    Value helperCat;
    Value helperElementsGUI;
    std::array<Value, STEPS> stepTexts;
    std::array<Value, STEPS> suggestCords;
};

} // namespace game
