#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "rules/Shape.h"
#include "rules/Slot.h"

#include <string>
#include <vector>

namespace eng {
class Image;
}

namespace game {

struct CombinationPattern;

/// One match that was found on the board.
struct Combination {
    Combination(const CombinationPattern& pattern, Slot corner, int color);

    /// The icon of a domino goal: for the colour of `type`, or for any colour. None when the art lacks it.
    static Ref<Image> getIcon(Shape shape, int type);

    bool contains(Slot slot) const;
    /// For each of its cells the neighbours to the right, below, to the left and above that lie on the board and are
    /// not part of it. The inner corner of an L or a T is listed twice, and so it is hit twice.
    std::vector<Slot> adjacentCellsCoordinates() const;
    std::string toString() const;

    int color;                                  ///< amulets have their own
    Shape type;                                 ///< chooses the removal
    Shape shape;                                ///< as the type, but a four-line has its direction
    std::vector<Slot> cellsCoordinates;         ///< in the pattern's order
    std::vector<Slot> cellsCoordinatesElements; ///< one beyond each end of each arm, where that is on the board
    Slot transformPoint;                        ///< the middle of a line, the joint of an L or a T
    Slot generatedItemPos;                      ///< where its special piece appears; at first the transform point
};

} // namespace game
