#pragma once

namespace game {

/// The font family of text fields that are made in code.
struct FontManager {
    static constexpr const char* FONT_DEFAULT = "Dom BoldC BT";
    static constexpr const char* FONT_ASIAN = "Dom BoldC BT JP";
    /// Only digits, twice as high as their size: for the numbers on obstacles.
    static constexpr const char* FONT_FIGURES = "Figures";

    /// The one that has the letters of the current language.
    static const char* defaultFont();
};

} // namespace game
