#pragma once

#include "core/Prelude.h"

namespace eng {
class Sprite;
}

namespace game {

class BoardGrid;

/// Lays a tile behind every cell that is seen and stays in its place, rounded where the cell has no neighbours.
void drawBackTiles(const BoardGrid& grid, Sprite& layer);

} // namespace game
