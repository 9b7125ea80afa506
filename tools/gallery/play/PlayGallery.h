#pragma once

#include <optional>
#include <set>
#include <string>

namespace game {

/// Films of real play on the level screen, in a window 540 pixels wide: a sheet of frames for each `Play`.
struct PlayGallery {
    /// Prints for each film when the board waited again, and what its dearest frame cost. False when a play failed.
    bool draw() const;

    std::string dataFolder;
    std::string folder;
    std::set<std::string> names; ///< how the names of the wanted plays begin; none: all
    /// The section of each film that is shown, in seconds.
    double from = 0;
    std::optional<double> to;
    int pictures = 18;
};

} // namespace game
