#pragma once

#include "match3/animations/ColorWords.h"

namespace game {

/// How door lines, their stars and their bursts spell a colour; any other code is green.
inline std::string doorColorWord(int color) {
    return colorWord(color, COLOR_GREEN, {"red", "beige", "yellow", "green", "blue", "purple"});
}

} // namespace game
