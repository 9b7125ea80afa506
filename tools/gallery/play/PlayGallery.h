#pragma once

#include "Choice.h"
#include "core/Prelude.h"
#include "engine/base/Geometry.h"

#include <optional>
#include <string>

namespace game {

/// Films of real play on the level screen, in a window 540 pixels wide: a sheet of frames for each `Play`.
struct PlayGallery {
    /// Prints for each film what its dearest frame cost, the longest time in which hardly anything moved, and when the
    /// board waited again. False when a play failed.
    bool draw() const;

    std::string dataFolder;
    std::string folder;
    Choice plays;
    /// The section of each film that is shown, in seconds.
    double from = 0;
    std::optional<double> to;
    int pictures = 18;
    /// Only these cells of the board: x, y, width, height.
    std::optional<Rect> cells;
};

} // namespace game
