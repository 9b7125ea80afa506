/*
 * Finds the cells that door lines enclose and gives each the colour of its area. Straight walks
 * from the four edges count how often a cell lies inside, and a cell counted by all four is
 * enclosed. Runs of such cells in a row are dropped unless a line bounds both ends, and the rest
 * is painted row by row. The counts only add up, so a finder serves for one search.
 */
#include "match3/board/Enclosures.h"

#include "match3/board/BoardGrid.h"

namespace game {
namespace {

class EnclosureFinder {
public:
    explicit EnclosureFinder(const BoardGrid& grid) : _grid(grid) {}

    SlotMap<int> find() {
        constexpr int LAST = FIELD_MAX_SIZE - 1;
        for (int line = 0; line <= LAST; ++line) {
            walk(Slot(0, line), NEAR_RIGHT, true);
            walk(Slot(LAST, line), NEAR_LEFT, false);
            walk(Slot(line, 0), NEAR_BOTTOM, true);
            walk(Slot(line, LAST), NEAR_TOP, false);
        }
        for (Slot slot : ALL_SLOTS)
            if (isEnclosed(slot) && !isEnclosed(slot + NEAR_LEFT))
                dropRunUnlessBounded(slot);
        return paint();
    }

private:
    static constexpr int ALL_WALKS = 4;

    /// Counts the cells that a walk to the far edge finds inside. Only the forward walks come out again.
    void walk(Slot start, Direction way, bool comesOut) {
        bool inside = false;
        for (Slot slot = start; slot; slot = slot + way) {
            // Holes and white cells are stepped over and leave `inside` as it was, so an area may
            // continue beyond them.
            if (_grid.isNoneCell(slot) || _grid.isWhiteCell(slot))
                continue;
            const bool lineAhead = hasLine(slot, way);
            if (!inside && !lineAhead && !hasLine(slot, -way))
                continue;
            _walks.set(slot, _walks[slot] + 1);
            // With a left line on cell 2 and a right line on cell 4, the walk to the right counts
            // 2, 3 and 4. The walk to the left stays inside past cell 2 and counts 1 and 0 too;
            // those lack the forward count and fall out.
            inside = !lineAhead || (inside && !comesOut);
        }
    }

    void dropRunUnlessBounded(Slot first) {
        Slot last = first;
        while (isEnclosed(last + NEAR_RIGHT))
            last = last + NEAR_RIGHT;
        if (hasLine(first, NEAR_LEFT) && hasLine(last, NEAR_RIGHT))
            return;
        // Clearing the whole run also keeps its later cells from being taken for the start of
        // another run.
        for (int index = first.index(); index <= last.index(); ++index)
            _walks.set(Slot::fromIndex(index), 0);
    }

    /// A row keeps its colour until a side line of another one begins a new area.
    SlotMap<int> paint() const {
        SlotMap<int> areas;
        int cellColor = COLOR_NONE, rowColor = COLOR_NONE;
        for (Slot slot : ALL_SLOTS) {
            if (slot.x() == 0)
                rowColor = COLOR_NONE;
            if (!isEnclosed(slot))
                continue;
            if (lineColor(slot, NEAR_LEFT) > 0)
                cellColor = lineColor(slot, NEAR_LEFT);
            else if (lineColor(slot, NEAR_RIGHT) > 0)
                cellColor = lineColor(slot, NEAR_RIGHT);
            // In a row of colour 1, a cell with a left line of 3 starts colour 3, but a top or
            // bottom line of 1 on that cell keeps the row at 1.
            const bool continuesRow = lineColor(slot, NEAR_TOP) == rowColor ||
                                      lineColor(slot, NEAR_BOTTOM) == rowColor ||
                                      (slot.x() >= 2 && lineColor(slot + NEAR_LEFT, NEAR_RIGHT) == cellColor);
            if (cellColor > 0 && (rowColor == COLOR_NONE || !continuesRow))
                rowColor = cellColor;
            areas.set(slot, rowColor != COLOR_NONE ? rowColor : COLOR_RED);
        }
        return areas;
    }

    bool isEnclosed(Slot slot) const { return _walks[slot] == ALL_WALKS; }
    bool hasLine(Slot slot, Direction side) const { return lineColor(slot, side) >= 0; }
    // A missing cell gives -1, which is no line. A line of 0 still bounds an area, though `paint`
    // takes colours only from values above 0.
    int lineColor(Slot slot, Direction side) const {
        const Cell* cell = _grid.getCellAt(slot);
        return cell ? cell->getDoorColor(side) : -1;
    }

    const BoardGrid& _grid;
    SlotMap<int> _walks; ///< how many found the slot inside
};

} // namespace

SlotMap<int> findEnclosures(const BoardGrid& grid) {
    return EnclosureFinder(grid).find();
}

} // namespace game
