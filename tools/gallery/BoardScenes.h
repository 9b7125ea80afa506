#pragma once

#include "Film.h"

#include <vector>

namespace game {

/// The flashes, glows, numbers and flights of a colour, placed and blended as the board does it.
std::vector<Film> boardScenes(int color);

} // namespace game
