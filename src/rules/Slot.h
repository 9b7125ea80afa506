#pragma once

#include "engine/base/Geometry.h"
#include "rules/FruitConstants.h"

#include <array>
#include <compare>
#include <string>

namespace game {

/// A column and a row that need not lie on the board, or the way from one slot to another. Rows grow downward.
struct GridPoint {
    int x = 0;
    int y = 0;

    friend constexpr GridPoint operator+(GridPoint a, GridPoint b) { return {a.x + b.x, a.y + b.y}; }
    friend constexpr GridPoint operator-(GridPoint a, GridPoint b) { return {a.x - b.x, a.y - b.y}; }
    friend constexpr GridPoint operator-(GridPoint p) { return {-p.x, -p.y}; }
    friend constexpr GridPoint operator*(GridPoint p, int steps) { return {p.x * steps, p.y * steps}; }
    friend constexpr bool operator==(GridPoint, GridPoint) = default;

    /// Its top-left corner in board pixels.
    constexpr eng::Point corner() const { return {1.0 * x * CELL_WIDTH, 1.0 * y * CELL_WIDTH}; }
};

/// A step to a neighbour. The four straight ones also name the sides of a cell.
using Direction = GridPoint;

inline constexpr Direction NEAR_LEFT{-1, 0}, NEAR_RIGHT{1, 0}, NEAR_TOP{0, -1}, NEAR_BOTTOM{0, 1};
inline constexpr Direction NEAR_LEFT_TOP{-1, -1}, NEAR_LEFT_BOTTOM{-1, 1}, NEAR_RIGHT_TOP{1, -1},
    NEAR_RIGHT_BOTTOM{1, 1};
/// Neighbours are always visited in this order.
inline constexpr std::array<Direction, 8> NEAR = {NEAR_LEFT,     NEAR_RIGHT,       NEAR_TOP,       NEAR_BOTTOM,
                                                  NEAR_LEFT_TOP, NEAR_LEFT_BOTTOM, NEAR_RIGHT_TOP, NEAR_RIGHT_BOTTOM};
inline constexpr std::array<Direction, 4> NEAR_ORTHOGONAL = {NEAR_LEFT, NEAR_RIGHT, NEAR_TOP, NEAR_BOTTOM};
/// For what turns about a cell.
inline constexpr std::array<Direction, 8> CLOCKWISE = {NEAR_TOP,    NEAR_RIGHT_TOP,   NEAR_RIGHT, NEAR_RIGHT_BOTTOM,
                                                       NEAR_BOTTOM, NEAR_LEFT_BOTTOM, NEAR_LEFT,  NEAR_LEFT_TOP};

/// One of the 81 places of the board, or none. Whatever would lie off the board becomes none, and every board query
/// accepts none, so walking over an edge needs no test of its own: `for (Slot s = start; s; s = s + NEAR_TOP)`.
class Slot {
public:
    constexpr Slot() = default;
    constexpr Slot(int x, int y) : _index(fits(x) && fits(y) ? x + FIELD_MAX_SIZE * y : NONE) {}
    constexpr explicit Slot(GridPoint point) : Slot(point.x, point.y) {}
    static constexpr Slot fromIndex(int index) {
        Slot slot;
        slot._index = index >= 0 && index < FIELD_MAX_CELLS ? index : NONE;
        return slot;
    }

    constexpr explicit operator bool() const { return _index != NONE; }
    /// x + 9·y; −1 for none.
    constexpr int index() const { return _index; }
    constexpr int x() const { return _index % FIELD_MAX_SIZE; }
    constexpr int y() const { return _index / FIELD_MAX_SIZE; }
    constexpr GridPoint point() const { return {x(), y()}; }

    // In board pixels.
    constexpr eng::Point corner() const { return point().corner(); }
    constexpr eng::Point center() const { return corner() + eng::Point{HALF_CELL, HALF_CELL}; }

    friend constexpr Slot operator+(Slot slot, GridPoint way) { return slot ? Slot(slot.point() + way) : Slot(); }
    friend constexpr auto operator<=>(Slot, Slot) = default;

    /// "(x=3, y=4)"
    std::string toString() const;

private:
    static constexpr int NONE = -1;
    static constexpr bool fits(int coordinate) { return coordinate >= 0 && coordinate < FIELD_MAX_SIZE; }

    int _index = NONE;
};

/// Row by row from the top, each from the left: the order of every scan that names no other.
inline constexpr std::array<Slot, FIELD_MAX_CELLS> ALL_SLOTS = [] {
    std::array<Slot, FIELD_MAX_CELLS> slots;
    for (int index = 0; index < FIELD_MAX_CELLS; ++index)
        slots[index] = Slot::fromIndex(index);
    return slots;
}();

/// The signs of the way from one slot to another.
constexpr Direction getDirection(Slot from, Slot to) {
    return {(to.x() > from.x()) - (to.x() < from.x()), (to.y() > from.y()) - (to.y() < from.y())};
}

/// Whether the two share a side.
constexpr bool isTogether(Slot a, Slot b) {
    const GridPoint way = b.point() - a.point();
    return a && b && way.x * way.x + way.y * way.y == 1;
}

/// One value for each slot. None reads as the empty value, and what is written to it is lost.
template <class T>
class SlotMap {
public:
    const T& operator[](Slot slot) const { return _values[slot.index() + 1]; }
    void set(Slot slot, T value) {
        if (slot)
            _values[slot.index() + 1] = std::move(value);
    }

    const T* begin() const { return _values + 1; }
    const T* end() const { return begin() + FIELD_MAX_CELLS; }
    bool operator==(const SlotMap&) const = default;

private:
    T _values[FIELD_MAX_CELLS + 1] = {}; ///< the first one answers for none
};

} // namespace game
