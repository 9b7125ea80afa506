#pragma once

#include "rules/Slot.h"

#include <vector>

namespace game {

class Fruit;

/// One element's move in one step of a fall: straight down, past white cells and clouds, or one slot diagonally.
struct FruitFallStep {
    Fruit* fruit = nullptr;
    GridPoint from; ///< for a new element the slot above its entry, which may lie above the board
    GridPoint to;
    bool created = false; ///< it enters the board with this move
};

/// The steps of a fall. An element moves at most once in each. The first is always there, and only it can be empty.
using FallPlan = std::vector<std::vector<FruitFallStep>>;

} // namespace game
