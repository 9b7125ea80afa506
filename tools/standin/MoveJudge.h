#pragma once

#include "rules/Slot.h"

#include <vector>

namespace game {

class Fruit;
class FruitField;
class FruitGame;
struct Combination;
struct VictoryParam;

/// What a player sees in a board at a glance: how much a swap or a hit would help the goals that are still open. It
/// looks at the first matches only, never at what may fall after them. The unit is one wanted piece.
class MoveJudge {
public:
    explicit MoveJudge(const FruitGame& game);

    double worthOfSwap(Slot first, Slot second) const;
    double worthOfHit(Slot slot) const;

private:
    double worthOfMatch(const Combination& match) const;
    double worthOfShape(const Combination& match) const;
    double worthOfNeighbor(Slot slot, int color) const;
    double worthOfPiece(const Fruit& piece) const;
    bool wants(int type) const;

    FruitField& _field;
    std::vector<const VictoryParam*> _openGoals;
};

} // namespace game
