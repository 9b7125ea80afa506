#pragma once

#include "match3/board/BoardGrid.h"
#include "match3/search/FallPlan.h"

namespace game {

/// Fills the cells that a level's author left empty. It avoids matches, and leaves alone what the author placed.
class FillSuggest {
public:
    explicit FillSuggest(FruitField& field) : _field(field) {}

    /// Tries until no further try is needed, twenty times at most.
    void fill();
    /// One try: fills, then empties the cells of every ready match. False asks for another.
    bool tryFillEmptyCells();

    /// Whether the level opens with a fall: it has trays, or cells that the fill leaves empty.
    bool needPreFall() const;
    /// The plan of that fall, already applied to the slots and changed so that it ends without a ready match.
    FallPlan calcPreFall();

private:
    static constexpr int MAX_TRY = 20, MAX_TRY_PREFALL = 10;

    bool isFillable(Slot slot) const;
    Fruit* addFruit(Slot slot);
    bool brokeCombinations();
    void placePictures(const FallPlan& plan, const BoardGrid::Layout& before);
    void replaceRemoved(FallPlan& plan, BoardGrid::Layout& before);

    FruitField& _field;
    int _pendingStamps = 0;     ///< removed to break a match, and owed to the board
    BoardGrid::Layout _removed; ///< by the last break
};

} // namespace game
