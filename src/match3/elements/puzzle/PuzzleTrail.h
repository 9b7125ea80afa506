#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"

namespace eng {
class Sprite;
}

namespace game::PuzzleTrail {

/// Sends the gold dust and the stars of a finished puzzle from one point of a layer to another. They remove themselves.
void launch(Sprite& layer, Point from, Point to);

} // namespace game::PuzzleTrail
