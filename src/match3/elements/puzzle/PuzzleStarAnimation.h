#pragma once

#include "match3/elements/puzzle/PuzzlePart.h"

namespace game {

/// The stars that burst from a petal's number when it drops. They play once and remove themselves.
class PuzzleStarAnimation : public PuzzlePart {
public:
    static constexpr const char* ACTION = "Action";

    PuzzleStarAnimation() : PuzzlePart("AnimStars", ACTION, ACTION) {}
};

} // namespace game
