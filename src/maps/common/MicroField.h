#pragma once

#include "core/Prelude.h"
#include "maps/common/GroundMap.h"

#include <optional>

namespace eng {
class QuadBatch;
}

namespace game {

/// The miniature of a board: a light square for each cell that can be played on.
class MicroField {
public:
    static constexpr double SIZE_BRUSH = 10;
    static constexpr double INDIENT = 1.1; ///< between two squares
    static constexpr double SIZE = (SIZE_BRUSH + INDIENT) * FIELD_MAX_SIZE;

    MicroField() = delete;

    /// There is one picture, which each call fills anew.
    static QuadBatch& getThePictureLevel(const std::optional<GroundMap>& ground);
    // Of the board that was drawn last, with its empty cells.
    static int getWidth();
    static int getHeight();
    static void destruct();
};

} // namespace game
