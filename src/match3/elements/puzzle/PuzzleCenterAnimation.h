#pragma once

#include "match3/elements/puzzle/PuzzlePart.h"

namespace game {

/// The knob that holds the petals.
class PuzzleCenterAnimation : public PuzzlePart {
public:
    PuzzleCenterAnimation() : PuzzlePart("AnimCenter") {}
};

} // namespace game
