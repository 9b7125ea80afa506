/*
 * Turns a text into letters with places, in lines that suit a box, and converts between caret
 * indices and points. shape() finds glyphs, kernings and possible breaks once, for size 1;
 * breaking and placing multiply by the size, so trying another size needs no new shaping.
 * chooseSize() and evenOut() rebuild the lines for each attempt, and place() must come last
 * because it gives the final lines their coordinates. The caret methods read those coordinates.
 */
#include "engine/text/detail/TextLayout.h"

#include "engine/formats/Unicode.h"
#include "engine/text/detail/FontSet.h"
#include "engine/text/detail/LineBreaks.h"

#include <algorithm>
#include <cmath>

namespace eng {
namespace {

constexpr char32_t BREAK = U'\n';

/// Control characters, the soft hyphen, joiners, marks of direction and the byte-order mark.
bool showsNothing(char32_t c) {
    return (c < U' ' && c != U'\t') || (c >= 0x7F && c < 0xA0) || c == 0xAD || (c >= 0x200B && c <= 0x200F) ||
           c == 0xFEFF;
}

} // namespace

void TextLayout::layOut(std::string_view text, Font& font, FontSet& fallbacks, const Rules& rules) {
    _ascent = font.ascent();
    _lineHeight = font.lineHeight();
    shape(text, font, fallbacks, rules.keepsLastBreaks);
    // Only centred text is evened out, and only if it keeps no last breaks, as an input field
    // does.
    const bool isCentred = rules.alignX == 0.5 && !rules.keepsLastBreaks;
    if (chooseSize(rules) && isCentred && isWrapped())
        evenOut(rules);
    // evenOut() narrowed its own copy of the rules, so the lines are still aligned within the full
    // box.
    place(rules);
}

void TextLayout::shape(std::string_view text, Font& font, FontSet& fallbacks, bool keepsLastBreaks) {
    if (!keepsLastBreaks)
        text = text.substr(0, text.find_last_not_of("\r\n") + 1);
    // For a text of nothing but breaks the search gives npos, and npos + 1 wraps to 0, which
    // leaves it empty.
    _letters.clear();
    _letters.reserve(text.size());
    for (size_t position = 0; position < text.size();) {
        // Skipping the first of the pair makes it one break and so one caret position. A lone
        // carriage return becomes a break below.
        if (text.substr(position, 2) == "\r\n")
            ++position;
        const char32_t character = nextCharacter(text, position);
        Letter letter{character == U'\r' ? BREAK : character};
        // A character that shows nothing keeps its letter, without font or advance, so that
        // indices still count it. Breaks are among these.
        if (!showsNothing(character)) {
            // Both are measured as a space but keep their own character, by which
            // mayBreakBetween() tells them apart: a line may end at a tab, not at a no-break
            // space.
            const bool isSpace = character == U'\t' || character == U'\u00A0';
            const FontSet::Found found = fallbacks.findGlyph(font, isSpace ? U' ' : character);
            letter.font = found.font;
            letter.glyph = found.glyph.index;
            letter.advance = found.glyph.advance;
        }
        if (!_letters.empty()) {
            const Letter& before = _letters.back();
            letter.mayBeginLine = mayBreakBetween(before.character, character);
            letter.beginsPhrase = letter.mayBeginLine && eng::beginsPhrase(before.character, character);
            // Kerning is known only within one font; a pair split between a font and its fallback
            // gets none.
            if (letter.font && letter.font == before.font)
                letter.kerning = letter.font->kerning(before.character, letter.character);
        }
        _letters.push_back(letter);
    }
}

/// False when the text does not fit its box.
bool TextLayout::chooseSize(const Rules& rules) {
    if (fitsAt(rules.size, rules))
        return true;
    if (!rules.autoScale)
        return false;
    // What fits at one size fits at every smaller one, so halving finds the step that counting down would.
    const auto sizeAfter = [&](double steps) {
        // A text whose size is already below the smallest is not enlarged.
        return std::max(rules.size - steps, std::min(rules.size, SMALLEST_SIZE));
    };
    constexpr double MOST_STEPS = 1e9;
    double tooFew = 0;
    // If 3 of at most 8 steps are needed, the search tries 4, which fits, 2, which does not, and
    // 3, which does. The upper end is only assumed to fit until it has been tried.
    double enough = std::clamp(std::ceil(rules.size - SMALLEST_SIZE), 0.0, MOST_STEPS);
    while (enough - tooFew > 1) {
        const double middle = std::floor((tooFew + enough) / 2);
        (fitsAt(sizeAfter(middle), rules) ? enough : tooFew) = middle;
    }
    // The last attempt may have been a size that failed, so this restores the size and lines of
    // the chosen one.
    if (fitsAt(sizeAfter(enough), rules))
        return true;
    cutAtBox(rules);
    return false;
}

bool TextLayout::fitsAt(double size, const Rules& rules) {
    // The size must be set first, because takeLine() multiplies its widths by it.
    _size = size;
    const bool wordsFit = breakLines(rules);
    return wordsFit && (rules.autoHeight || double(_lines.size()) * lineHeight() <= rules.height);
}

/// False when a word is wider than the box.
bool TextLayout::breakLines(const Rules& rules) {
    _lines.clear();
    bool wordsFit = true;
    for (size_t begin = 0; !_letters.empty();) {
        const Line& line = _lines.emplace_back(takeLine(begin, rules, wordsFit));
        if (line.end == _letters.size())
            break;
        // A break belongs to no line and is stepped over. After a final break begin equals the
        // number of letters, and takeLine() adds the empty last line; an empty text has no lines
        // at all.
        begin = line.end + (_letters[line.end].character == BREAK ? 1 : 0);
    }
    return wordsFit;
}

/// Whether a line ends where the text has no break.
bool TextLayout::isWrapped() const {
    return std::ranges::any_of(_lines, [this](const Line& line) {
        return line.end < _letters.size() && _letters[line.end].character != BREAK;
    });
}

/// Makes the lines about as long as one another, so that none has a single word. Their number stays, and they are left
/// alone when that would split a phrase.
void TextLayout::evenOut(Rules rules) {
    const size_t count = _lines.size();
    const auto breaksAt = [&](double width) {
        rules.width = width;
        return breakLines(rules) && _lines.size() == count;
    };
    double enough = rules.width;
    rules.keepsPhrases = true;
    // Keeping phrases whole may need more lines or a phrase may be too wide; then the ordinary
    // breaks are made again.
    if (!breaksAt(enough)) {
        rules.keepsPhrases = false;
        breaksAt(enough);
        return;
    }
    double tooNarrow = 0;
    // Eight halvings narrow a box of 256 to within 1 of the least width that keeps the number of
    // lines.
    for (int halvings = 0; halvings < 8; ++halvings) {
        const double middle = (tooNarrow + enough) / 2;
        (breaksAt(middle) ? enough : tooNarrow) = middle;
    }
    // The last width tried may have been too narrow, so the lines are made once more.
    breaksAt(enough);
}

// Collects letters from begin up to a break or the edge and remembers the last place where the
// line could end. At size 10 and width 22, with advances of 0.5, "ab cd" reaches 25 at the d; the
// line returned ends before the c, with the blank inside it but a width of only 1.0. Clears
// wordsFit when a letter passes the edge and no earlier break place helps.
TextLayout::Line TextLayout::takeLine(size_t begin, const Rules& rules, bool& wordsFit) const {
    const auto fits = [&](double width) { return width * _size <= rules.width; };
    Line line{begin, begin};
    Line wholeWords = line;
    double pen = 0;
    for (; line.end < _letters.size() && _letters[line.end].character != BREAK; ++line.end) {
        const Letter& letter = _letters[line.end];
        const bool isFirst = line.end == begin;
        // A width of 0 means only blanks so far, and breaking there would leave a line that looks
        // empty.
        if ((rules.keepsPhrases ? letter.beginsPhrase : letter.mayBeginLine) && line.width > 0)
            wholeWords = line;
        pen += letter.advance + (isFirst ? 0 : letter.kerning);
        // Blanks hang over the edge; they never cause a break.
        if (isBlank(letter.character))
            continue;
        if (!fits(pen)) {
            if (rules.wrap && wholeWords.end > begin)
                return wholeWords;
            wordsFit = false;
            // The first letter is taken even if it is too wide; otherwise begin would not advance
            // and breakLines() would never end.
            if (rules.wrap && !isFirst)
                return line;
        }
        line.width = pen;
    }
    // Blanks at the end of a paragraph count in its width if they fit.
    if (fits(pen))
        line.width = pen;
    return line;
}

/// What does not fit even at the smallest size is left out.
void TextLayout::cutAtBox(const Rules& rules) {
    while (!rules.autoHeight && !_lines.empty() && double(_lines.size()) * lineHeight() > rules.height)
        _lines.pop_back();
    for (Line& line : _lines) {
        double pen = 0;
        for (size_t index = line.begin; index < line.end && line.width * _size > rules.width; ++index) {
            const double next = pen + _letters[index].advance + (index == line.begin ? 0 : _letters[index].kerning);
            // The shortened line is within the width, which ends the loop; an index of line.begin
            // leaves it empty.
            if (next * _size > rules.width)
                line = {line.begin, index, pen};
            pen = next;
        }
    }
}

void TextLayout::place(const Rules& rules) {
    const double height = double(_lines.size()) * lineHeight();
    const double top = rules.autoHeight ? 0 : (rules.height - height) * rules.alignY;
    double widest = 0;
    for (size_t number = 0; number < _lines.size(); ++number) {
        Line& line = _lines[number];
        widest = std::max(widest, line.width * _size);
        // The alignment is the part of the free space that lies before the line: 60 in a box of
        // 100 at 0.5 begins at 20.
        line.left = (rules.width - line.width * _size) * rules.alignX;
        line.top = top + double(number) * lineHeight();
        double pen = 0;
        for (size_t index = line.begin; index < line.end; ++index) {
            Letter& letter = _letters[index];
            // The first letter of a line drops its kerning just as in takeLine(); the two must
            // agree, or the places would not match the measured width.
            pen += index == line.begin ? 0 : letter.kerning;
            letter.x = line.left + pen * _size;
            pen += letter.advance;
        }
    }
    _bounds = {(rules.width - widest) * rules.alignX, top, widest, height};
}

double TextLayout::caretX(const Line& line, size_t index) const {
    if (index < line.end)
        return _letters[index].x;
    // Behind the last letter the caret stands at that letter's right edge; an empty line has only
    // its left.
    return line.begin == line.end ? line.left : _letters[line.end - 1].x + _letters[line.end - 1].advance * _size;
}

Point TextLayout::caretPlace(size_t index) const {
    // Searching from the last line puts an index at which a line was wrapped at the beginning of
    // the lower line, not at the end of the upper.
    for (auto line = _lines.rbegin(); line != _lines.rend(); ++line) {
        if (line->begin <= index)
            return {caretX(*line, index), line->top};
    }
    return {_bounds.x, _bounds.y};
}

size_t TextLayout::caretAt(Point point) const {
    if (_lines.empty())
        return 0;
    size_t number = 0;
    // Points above the first line count as on it, and points below the last as on the last.
    while (number + 1 < _lines.size() && _lines[number + 1].top <= point.y)
        ++number;
    const Line& line = _lines[number];
    // The place behind a wrapped line is the beginning of the next one.
    const bool isWrapped = number + 1 < _lines.size() && _lines[number + 1].begin == line.end;
    // If the first line ends at 3 and the next begins there, the last index here is 2, so a touch
    // at the far right keeps the caret on the touched line.
    const size_t last = line.end - (isWrapped ? 1 : 0);
    size_t index = line.begin;
    // Between carets at 10 and 20 the middle is 15: a point at 14 stays before the letter, one at
    // 16 goes behind it.
    while (index < last && (caretX(line, index) + caretX(line, index + 1)) / 2 < point.x)
        ++index;
    return index;
}

} // namespace eng
