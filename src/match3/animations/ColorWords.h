#pragma once

#include "rules/FruitList.h"

#include <array>
#include <string>
#include <string_view>

namespace game {

/// How a family of art spells the colours 1 to 6 in its names.
using ColorWords = std::array<std::string_view, COLOR_COUNT>;

/// The spelling of most families.
inline constexpr ColorWords COLOR_WORDS = {"Red", "Biege", "Yellow", "Green", "Blue", "Purpple"};

/// The word of `color`; for any other code that of `fallback`. Without a fallback it is a word that no art bears.
inline std::string colorWord(int color, int fallback = COLOR_NONE, const ColorWords& words = COLOR_WORDS) {
    const int shown = isColor(color) ? color : fallback;
    return std::string(isColor(shown) ? words[shown - 1] : "NoColor");
}

} // namespace game
