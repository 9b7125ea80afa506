#pragma once

#include "Sheet.h"
#include "ui/animation/IAnimation.h"

#include <functional>
#include <string>

namespace game {

/// Something that moves, as a row of pictures.
struct Film {
    static constexpr int PICTURES = 12;
    static constexpr int PICTURE_SIZE = 128;

    /// Plays it twice: for its length and extent, then for the pictures. A cell of the board lies under its origin.
    /// False when it did not end.
    bool addTo(Sheet& sheet) const;

    std::string title;
    /// Puts the thing on a layer that is on the stage. `ended` is to be called at its end.
    std::function<void(Sprite& layer, OnComplete ended)> start;
    int frames = 0; ///< how long to watch what has no end
};

} // namespace game
