#pragma once

#include "rules/Slot.h"

#include <string>
#include <vector>

namespace game {

class Fruit;
class FruitField;
class FruitGame;
class Gun;
class VictoryCondition;
struct Combination;
struct VictoryParam;

/// What a player sees in a board at a glance: how much a swap or a hit would help the goals that are still open. It
/// looks at the first matches only, never at what may fall after them. The unit is one wanted piece.
class MoveJudge {
public:
    explicit MoveJudge(const FruitGame& game);

    double worthOfSwap(Slot first, Slot second) const;
    double worthOfHit(Slot slot) const;
    /// Whether the swap takes a bomb that is about to go off. Nobody overlooks such a swap.
    bool defuses(Slot first, Slot second) const;
    /// As text: the type of each, how many of it have come and how many it needs.
    std::string openGoals() const;
    /// By which `VictoryCondition` finds it.
    static int idOf(const VictoryParam& goal);

private:
    using Slots = std::vector<Slot>;

    double worthOfMatch(const Combination& match) const;
    double worthOfShape(const Combination& match) const;
    double worthOfNeighbor(Slot slot, int color) const;
    double worthOfCell(Slot slot) const;
    double worthOfPiece(const Fruit& piece) const;
    double worthOfRolls(const Slots& cleared) const;
    double worthOfCharge(const Gun& gun, const Combination& match) const;
    double worthOfShot(const Gun& gun) const;
    bool wants(int type) const;

    FruitField& _field;
    const VictoryCondition& _goals;
    std::vector<const VictoryParam*> _openGoals;
    std::vector<Slots> _roads; ///< what lies ahead of each ball
    std::vector<const Gun*> _guns;
    std::vector<const Fruit*> _urgentBombs;
};

} // namespace game
