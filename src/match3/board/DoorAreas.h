#pragma once

#include "rules/Slot.h"

#include <array>
#include <initializer_list>

namespace game {

class BoardGrid;
struct DoorCommand;

/// What the door lines of a board shut off. A closed line stops whatever would cross it; cells that closed lines
/// enclose form an area, which is out of play until its colour is opened. Once the level is won every line is open.
class DoorAreas {
public:
    // The areas.
    /// Works them out: at level start, and when platforms have moved. Opened colours stay open.
    void initCloseArea();
    /// Opens all of them for the winner bonus.
    void resetCloseArea();
    /// Opens or closes the area and the lines of one colour.
    void setDoorsState(const DoorCommand& command);
    bool hasDoors() const { return _hasDoors; }
    bool isCloseDoorsArea(Slot slot) const { return _areas[slot] != COLOR_NONE; }
    /// The colour of the closed area around a slot, or none.
    int getDoorColor(Slot slot) const { return _areas[slot]; }

    // Ways.
    /// In a closed area, or closed on one of these sides.
    bool isCloseDoor(Slot slot, std::initializer_list<Direction> sides) const;
    /// Whether the sides of both cells that face each other are open; what lies between them does not count.
    bool canSwapThroughDoor(Slot first, Slot second) const;
    /// Whether something that travels from one slot to the other crosses no closed line.
    bool isDoorOpen(Slot from, Slot to) const;
    /// Whether a blast or a ray gets there: the way is open, and the slot lies in no closed area.
    bool reaches(Slot from, Slot to) const { return !_hasDoors || (isDoorOpen(from, to) && !isCloseDoorsArea(to)); }
    /// Whether one of the two ways round the corner is open to a piece that slides down.
    bool canDiagFallThroughDoor(Slot from, Slot to) const;

protected:
    explicit DoorAreas(const BoardGrid& grid) : _grid(grid) {}

private:
    bool isWayOpen(Slot from, Slot to) const;
    bool isCrossingClosed(Slot from, Direction side) const;
    void closeAreas();
    bool letsPass(Slot from, Slot to) const;

    const BoardGrid& _grid;
    bool _hasDoors = false;
    SlotMap<int> _areas;                         ///< the colour of each closed one
    SlotMap<int> _startAreas;                    ///< the colour of each, opened since or not
    std::array<bool, COLOR_COUNT + 1> _opened{}; ///< by colour
};

} // namespace game
