/*
 * Answers whether doors let an element pass, from two sources: the coloured areas they enclose,
 * and the door lines on the cells themselves. The areas are found once, and each colour has a flag
 * that opens or closes its areas. Every change of a flag must be followed by recomputing the
 * current areas.
 */
#include "match3/board/DoorAreas.h"

#include "match3/board/Enclosures.h"
#include "match3/board/FruitField.h"
#include "match3/board/covers/CellDoorEffect.h"

namespace game {

void DoorAreas::initCloseArea() {
    _hasDoors = true;
    _startAreas = findEnclosures(_grid);
    closeAreas();
}

void DoorAreas::resetCloseArea() {
    _opened.fill(true);
    closeAreas();
}

void DoorAreas::setDoorsState(const DoorCommand& command) {
    // The test also guards the index. A command whose colour fails it changes no area, but still
    // reaches every door below.
    if (isColor(command.color) && !FruitField::isGameWin()) {
        _opened[command.color] = command.open;
        closeAreas();
    }
    for (const Cell* cell : _grid.getAllCells())
        if (CellDoorEffect* door = cell->doorEffect())
            door->setDoorsState(command);
}

void DoorAreas::closeAreas() {
    // Always derived from the areas found at the start, which stay unchanged, so a colour that was
    // opened can close again.
    for (Slot slot : ALL_SLOTS)
        _areas.set(slot, _opened[_startAreas[slot]] ? COLOR_NONE : _startAreas[slot]);
}

bool DoorAreas::isCloseDoor(Slot slot, std::initializer_list<Direction> sides) const {
    const Cell* cell = _grid.getCellAt(slot);
    if (!_hasDoors || !cell || FruitField::isGameWin())
        return false;
    // A closed area is enough by itself; the given sides matter only outside one.
    return isCloseDoorsArea(slot) ||
           std::any_of(sides.begin(), sides.end(), [cell](Direction side) { return cell->isCloseDoor(side); });
}

bool DoorAreas::canSwapThroughDoor(Slot first, Slot second) const {
    // Either cell may carry the line on their common border, so both are asked.
    return letsPass(first, second) && letsPass(second, first);
}

bool DoorAreas::letsPass(Slot from, Slot to) const {
    const Cell* cell = _grid.getCellAt(from);
    return !cell || cell->canSwapThroughDoor(from, to);
}

bool DoorAreas::isDoorOpen(Slot from, Slot to) const {
    return !_hasDoors || !from || !to || FruitField::isGameWin() || isWayOpen(from, to);
}

/// Walks back from the target: diagonally while it can, then straight.
bool DoorAreas::isWayOpen(Slot from, Slot to) const {
    const Direction way = getDirection(from, to);
    // From (0, 0) to (2, 1) the way is {1, 1} and the previous slot (1, 0); the rest is one
    // straight step from there.
    const Slot previous = to + -way;
    const bool diagonal = way.x != 0 && way.y != 0;
    // For a diagonal step, both straight steps into the target must be open as well.
    if (diagonal && !(isWayOpen(to + Direction{-way.x, 0}, to) && isWayOpen(to + Direction{0, -way.y}, to)))
        return false;
    // One diagonal step into a hole is stopped only by the lines of the two cells beside it.
    if (diagonal && previous == from && _grid.isNoneCell(to))
        return true;
    return canSwapThroughDoor(previous, to) && letsPass(from, to) && (previous == from || isWayOpen(from, previous));
}

bool DoorAreas::canDiagFallThroughDoor(Slot from, Slot to) const {
    if (!_hasDoors || FruitField::isGameWin())
        return true;
    if (_grid.isNoneCell(from) || _grid.isNoneCell(to) || from == to)
        return false;
    const Direction sideways{getDirection(from, to).x, 0};
    // The two cells beside the diagonal: falling from (3, 2) to (4, 3), below is (3, 3) and above
    // is (4, 2).
    const Slot below = from + NEAR_BOTTOM, above = to + NEAR_TOP;
    const bool closedFromAbove = isCrossingClosed(above, NEAR_BOTTOM);
    // With the crossing from above closed, the only other route goes through the cell below, which
    // must then be a real, visible one.
    if (closedFromAbove && (_grid.isNoneCell(below) || _grid.isWhiteCell(below)))
        return false;
    // One open route of the two is enough: across and then down, or down and then across.
    const bool acrossFirst = !isCrossingClosed(from, sideways) && !closedFromAbove;
    const bool downFirst = !isCrossingClosed(from, NEAR_BOTTOM) && !isCrossingClosed(below, sideways);
    return acrossFirst || downFirst;
}

bool DoorAreas::isCrossingClosed(Slot from, Direction side) const {
    // The same border is seen from both cells, so the far one is asked about the opposite side. A
    // hole closes nothing.
    const Cell* near = _grid.getCellAt(from);
    const Cell* far = _grid.getCellAt(from + side);
    return (near && near->isCloseDoor(side)) || (far && far->isCloseDoor(-side));
}

} // namespace game
