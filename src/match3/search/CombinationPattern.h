#pragma once

#include "rules/Shape.h"
#include "rules/Slot.h"

#include <array>
#include <span>

namespace game {

/// One of the fourteen forms of a match, as offsets from the top-left corner of the box around it.
struct CombinationPattern {
    /// A straight part of the form, by its first and its last cell.
    struct Arm {
        GridPoint first, last;
    };

    Shape shape;
    std::array<GridPoint, 5> cells;
    int width, height;
    GridPoint transformPoint;
    std::array<Arm, 2> arms;

    std::span<const GridPoint> coordinates() const { return std::span(cells).first(getFruitsCount(shape)); }
    std::span<const Arm> usedArms() const { return std::span(arms).first(width > 1 && height > 1 ? 2 : 1); }

    /// By rising priority; the first two are the three-lines.
    static std::span<const CombinationPattern> all();
};

} // namespace game
