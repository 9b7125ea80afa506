#pragma once

#include "match3/board/Cell.h"
#include "match3/board/fruit/Fruit.h"

#include <vector>

namespace game {

/// Which cell and which element is in each slot. Nothing here touches a picture unless it says so. The grid keeps
/// every cell and element that it ever got until the level ends, so a plain pointer to one stays valid that long.
class BoardGrid {
public:
    using Layout = SlotMap<Fruit*>;

    // One slot; none counts as a hole.
    Cell* getCellAt(Slot slot) const { return _cells[slot]; }
    Fruit* getFruitAt(Slot slot) const { return _fruits[slot]; }
    bool isNoneCell(Slot slot) const { return !_cells[slot]; }
    bool isEmptyCell(Slot slot) const { return !_fruits[slot]; }
    bool isWhiteCell(Slot slot) const { return _cells[slot] && _cells[slot]->isWhiteCell(); }
    bool isCloudCell(Slot slot) const { return _fruits[slot] && _fruits[slot]->isCloud(); }
    bool isBlockedCell(Slot slot) const { return !_cells[slot] || _cells[slot]->isBlocked(); }
    /// The slot under a point in board pixels, when it holds a cell.
    Slot localCoordsToXY(Point point) const;

    // Neighbours in the order of `NEAR`, without gaps.
    /// A large element is listed once for each of its cells.
    std::vector<Fruit*> getNearElements(Slot slot, bool orthogonalOnly = false) const;
    /// Without white cells.
    std::vector<Cell*> getNearCells(Slot slot, bool orthogonalOnly = false) const;
    /// The element that stands there, or the large one that covers the cell.
    Fruit* getOccupant(Slot slot) const;

    // Cells, in slot order.
    std::vector<Cell*> getAllCells() const;
    std::vector<Cell*> getRowCells(int y) const;
    std::vector<Cell*> getCellsByType(int kind) const;
    /// For dolls also the cells that only carry their mark.
    std::vector<Cell*> getCellsBySpawnType(int spawnId) const;
    std::vector<CellFogEffect*> getFogEffects() const;
    Slot getFogCellIndex(const CellFogEffect* fog) const;

    // Elements, in slot order.
    std::vector<Fruit*> getAllFruits() const;
    std::vector<Fruit*> getFruitsByType(int type) const;
    std::vector<Fruit*> getFruitsByRank(int rank) const;
    /// Pieces only.
    std::vector<Fruit*> getFruitsByColor(int color) const;
    /// Runes, balls and butterflies: all, or those of one type.
    std::vector<Fruit*> getAllRunes(std::optional<int> type = {}) const; ///< nothing here calls it
    std::vector<Fruit*> getBombs() const { return getFruitsByRank(RANK_BOMB); }
    std::vector<Fruit*> getFrogs() const { return getFruitsByRank(RANK_FROG); }
    std::vector<Fruit*> getAllWithActivationFruits() const;
    bool hasWitchGunVsFogs() const;
    template <class Test>
    int countFruits(Test test) const {
        return static_cast<int>(std::count_if(_fruits.begin(), _fruits.end(), [&](Fruit* f) { return f && test(*f); }));
    }

    // Random picks for the idle animations, with repetition.
    std::vector<Fruit*> getSomeRandomFruits(int count) const;
    /// Among those that are idle.
    std::vector<CellIceEffect*> getRandomIceEffects(int count) const;

    // Moving elements between slots.
    /// Either slot may be empty. With `reposition` the pictures follow at once.
    void swap(Slot a, Slot b, bool reposition = true);
    void swapFruits(Fruit* a, Fruit* b, bool reposition = true) { swap(a->slot(), b->slot(), reposition); }
    /// Into an empty cell; false and logged otherwise.
    bool forceMove(Slot from, Slot to);
    Layout forceCloneFruits() const { return _fruits; }
    void forceReplaceFruits(const Layout& layout);
    /// Puts the picture on the element's slot.
    void updateFruitPos(Fruit* fruit);
    void updateFruitPositions();

protected:
    BoardGrid();
    ~BoardGrid();

    void putCell(Cell& cell, Slot slot);
    void takeCell(Cell& cell);
    void putFruit(Fruit& fruit, Slot slot);
    void takeFruit(Fruit& fruit);
    void keep(DisplayObject& object);
    /// Empties all slots and disposes all that was ever kept.
    void disposeContents();

private:
    void setFruit(Slot slot, Fruit* fruit);

    SlotMap<Cell*> _cells;
    Layout _fruits;
    std::vector<Ref<DisplayObject>> _kept;
};

} // namespace game
