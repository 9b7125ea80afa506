#pragma once

#include <cstdint>
#include <optional>

namespace eng {

class BitmapFont;
class VectorFont;

/// What laying out needs to know of a font. All measures are for size 1 and grow evenly with the size: glyphs are never
/// hinted, so a text breaks at the same places in every window and on every back end.
class Font {
public:
    struct Glyph {
        uint32_t index = 0;
        double advance = 0;
    };

    virtual ~Font() = default;

    /// From the top of a line to its base line.
    double ascent() const { return _ascent; }
    double lineHeight() const { return _lineHeight; }
    virtual std::optional<Glyph> find(char32_t character) = 0;
    /// What is added to the pen between two characters that it has.
    virtual double kerning(char32_t first, char32_t second) = 0;

    // For drawing: one of the two is this font, the other none.
    virtual VectorFont* asVector() { return nullptr; }
    virtual BitmapFont* asBitmap() { return nullptr; }

protected:
    double _ascent = 0;
    double _lineHeight = 0;
};

} // namespace eng
