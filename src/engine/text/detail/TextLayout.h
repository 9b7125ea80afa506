#pragma once

#include "engine/base/Geometry.h"

#include <cstdint>
#include <string_view>
#include <vector>

namespace eng {

class Font;
class FontSet;

/// Where the glyphs of a text stand in its box.
class TextLayout {
public:
    static constexpr double SMALLEST_SIZE = 4;

    struct Rules {
        double width = 0;
        double height = 0;
        double size = 12;
        /// The part of the free room that lies left of the lines and above them: 0, 0.5 or 1.
        double alignX = 0;
        double alignY = 0;
        bool wrap = true;
        bool autoScale = false;
        bool autoHeight = false;
        /// While a text is edited, the caret needs the empty lines at its end.
        bool keepsLastBreaks = false;
        /// Breaks only where a phrase begins.
        bool keepsPhrases = false;
    };

    /// One character; a line break is one, too.
    struct Letter {
        char32_t character = 0;
        /// None for what shows nothing.
        Font* font = nullptr;
        uint32_t glyph = 0;
        /// At size 1; the kerning is that toward the letter before.
        double advance = 0;
        double kerning = 0;
        bool mayBeginLine = false;
        bool beginsPhrase = false;
        /// The pen, in the box.
        double x = 0;
    };

    struct Line {
        /// Its letters, without the break that ends it.
        size_t begin = 0;
        size_t end = 0;
        /// At size 1.
        double width = 0;
        double left = 0;
        double top = 0;
    };

    void layOut(std::string_view text, Font& font, FontSet& fallbacks, const Rules& rules);

    const std::vector<Letter>& letters() const { return _letters; }
    const std::vector<Line>& lines() const { return _lines; }
    const Rect& bounds() const { return _bounds; }
    /// The font size in use, and the measures of a line at it.
    double size() const { return _size; }
    double ascent() const { return _ascent * _size; }
    double lineHeight() const { return _lineHeight * _size; }

    // For editing.
    /// The top of a caret that stands before that letter.
    Point caretPlace(size_t index) const;
    /// The letter before which a caret is nearest to the point.
    size_t caretAt(Point point) const;

private:
    void shape(std::string_view text, Font& font, FontSet& fallbacks, bool keepsLastBreaks);
    bool chooseSize(const Rules& rules);
    bool fitsAt(double size, const Rules& rules);
    bool breakLines(const Rules& rules);
    bool isWrapped() const;
    void evenOut(Rules rules);
    Line takeLine(size_t begin, const Rules& rules, bool& wordsFit) const;
    void cutAtBox(const Rules& rules);
    void place(const Rules& rules);
    double caretX(const Line& line, size_t index) const;

    std::vector<Letter> _letters;
    std::vector<Line> _lines;
    Rect _bounds;
    double _size = 0;
    double _ascent = 0;
    double _lineHeight = 0;
};

} // namespace eng
