#pragma once

#include "match3/board/FruitField.h"
#include "match3/search/FallPlan.h"

#include <vector>

namespace game {

/// Plans the steps of one fall. A step repeats four phases until they add nothing: straight falls, generators, the
/// tops of the columns, and a single diagonal slide. Levels are designed around this very order.
class FallPlanner {
public:
    explicit FallPlanner(FruitField& field) : _field(field) {}

    /// Applies the next step to the board and returns its moves; none when all has come to rest.
    std::vector<FruitFallStep> planStep();

private:
    /// How often a new piece is drawn before one that completes a three is let in after all.
    static constexpr int MAX_DRAWS = 20;

    // The phases.
    void verticalFall();
    void checkSpawns();
    void addNewFruits();
    void diagonalFall();

    // Elements that are on the board.
    bool isFruitReadyForFalling(Slot slot) const;
    bool isCellFreeForFalling(Slot slot) const;
    bool isCellBlockingVerticalFalling(Slot slot) const;
    bool isCloseDoorInRow(Slot slot) const;
    Slot getCellPosBlockerByTop(Slot slot) const;
    bool slideInColumn(int x);
    bool tryDiagonalFallToCell(Slot target);
    void move(Slot from, Slot to);

    // New elements.
    const Spawn* generatorAt(Slot slot) const;
    bool tryToAddNewFruits(Slot slot);
    bool isOpenFromAbove(Slot slot, int spawnRow) const;
    bool tryAddFruit(Slot slot, const Spawn* spawn = nullptr, bool runeOnly = false);
    Ref<Fruit> getRandomFruit(Slot slot, const Spawn* spawn) const;
    bool completesRow(const Fruit& fruit, Slot slot) const;
    bool completesColumn(const Fruit& fruit, Slot slot) const;

    FruitField& _field;
    std::vector<FruitFallStep> _moves;
    SlotMap<Fruit*> _arrived; ///< in this step; they do not move again in it
};

} // namespace game
