#pragma once

#include "rules/FruitConstants.h"

#include <array>

namespace game {

/// The kinds of a level's cells, by row and column.
using GroundMap = std::array<std::array<int, FIELD_MAX_SIZE>, FIELD_MAX_SIZE>;

} // namespace game
