/*
 * Turns a text field into an editable one with a caret, scrolling and a change event. Keys and
 * touches end in either setCaret() or replace(), and typed text first passes insert(), which
 * filters and shortens it. Positions count characters as the layout does, not bytes. Each render()
 * adjusts the scroll to the caret before it draws, and touches are read with the scroll that was
 * last drawn.
 */
#include "engine/text/TextInput.h"

#include "engine/display/Stage.h"
#include "engine/formats/Unicode.h"
#include "engine/input/KeyEvent.h"
#include "engine/input/TouchEvent.h"
#include "engine/render/Painter.h"
#include "engine/text/detail/TextLayout.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace eng {
namespace {

constexpr std::int64_t BLINK_MS = 500;
constexpr double CARET_WIDTH_OF_SIZE = 0.06;

/// The characters as the layout counts them: "\r\n" is one.
std::u32string charactersOf(std::string_view text) {
    std::u32string characters = toUtf32(text);
    // Only the "\r" is erased and the search goes on behind it: "a\r\nb" becomes three characters.
    for (size_t at = 0; (at = characters.find(U"\r\n", at)) != characters.npos; ++at)
        characters.erase(at, 1);
    return characters;
}

/// The scroll nearest to the present one that shows the caret and wastes no room beside the text.
double scrolled(double scroll, double caret, double caretSize, double textBegin, double textEnd, double room) {
    // With room 100, a text from 0 to 300 and a caret 1 wide at 250, a scroll of 0 becomes 151,
    // which just shows the caret at the far edge. The begin of the caret is applied last, so it
    // wins when the room is narrower than the caret.
    scroll = std::clamp(scroll, std::min(0.0, textBegin), std::max(0.0, textEnd - room));
    return std::min(std::max(scroll, caret + caretSize - room), caret);
}

} // namespace

TextInput::TextInput(double width, double height, std::string text, std::string fontName, double size, Color color,
                     bool bold)
    : TextField(width, height, std::move(text), std::move(fontName), size, color, bold) {}

void TextInput::made() {
    TextField::made();
    // These replace the centred alignment of the base class, so other settings have to be made
    // after this.
    setHAlign("left");
    setVAlign("top");
    setMultiLine(false);
    setClip(box());
    on(KeyEvent::KEY_DOWN, this, &TextInput::onKey);
    on(TouchEvent::TOUCH, this, &TextInput::onTouch);
    stage().overlay()->add(this);
}

void TextInput::setWidth(double width) {
    TextField::setWidth(width);
    // The clip is a copy of the box as it was, so it has to be set again after each change of
    // size.
    setClip(box());
}

void TextInput::setHeight(double height) {
    TextField::setHeight(height);
    setClip(box());
}

void TextInput::setMaxChars(int count) {
    _maxChars = std::max(0, count);
}

int TextInput::caret() const {
    // Limited on reading, because setText() may shorten the text without touching `_caret`.
    return std::min(_caret, static_cast<int>(layout().letters().size()));
}

void TextInput::setCaret(int index) {
    _caret = std::max(0, index);
    _caret = caret();
    // The blinking starts anew, so the caret is visible right after it moves.
    _caretMovedMs = nowMs();
}

void TextInput::onKey(KeyEvent& event) {
    const int at = caret();
    const double lineHeight = layout().lineHeight();
    // Measured from the middle of the line, so one line height up or down lands in the middle of
    // the next line and not on a border.
    const Point middle = layout().caretPlace(size_t(at)) + Point{0, lineHeight / 2};
    switch (event.code) {
    // At the very start the range is empty and replace() finds nothing changed; Delete at the end
    // does the same, as its range is cut there.
    case Key::Backspace: return replace(std::max(0, at - 1), at, U"");
    case Key::Delete: return replace(at, at + 1, U"");
    case Key::Enter: return insert("\n");
    case Key::Left: return setCaret(at - 1);
    case Key::Right: return setCaret(at + 1);
    case Key::Up: return moveCaretTo(middle - Point{0, lineHeight});
    case Key::Down: return moveCaretTo(middle + Point{0, lineHeight});
    case Key::Home: return moveCaretTo({textBounds().x, middle.y});
    case Key::End: return moveCaretTo({textBounds().right() + fontSize(), middle.y});
    default: return insert(event.text);
    }
}

void TextInput::onTouch(TouchEvent& event) {
    if (const Touch* touch = event.touch(this, TouchPhase::Began)) {
        // The touch is in the field's coordinates; adding the scroll gives the place in the text.
        moveCaretTo(pos(*touch, this) + _scroll);
        stage().focus(this);
    }
}

void TextInput::insert(std::string_view typed) {
    std::u32string characters = charactersOf(typed);
    // Filtered before it is shortened, so dropped control characters use up no room. A line break
    // stays only with several lines, which also decides what Enter does.
    std::erase_if(characters, [this](char32_t c) { return (c < U' ' || c == 0x7F) && !(c == U'\n' && multiLine()); });
    if (_maxChars > 0)
        characters = characters.substr(0, size_t(std::max(0, _maxChars - int(layout().letters().size()))));
    replace(caret(), caret(), characters);
}

void TextInput::replace(int begin, int end, std::u32string_view characters) {
    const std::u32string before = charactersOf(text());
    const std::u32string after = std::u32string(before).replace(size_t(begin), size_t(end - begin), characters);
    if (after == before)
        return;
    setText(fromUtf32(after));
    // After setText(), because the caret is limited to the letters of the new text. The event
    // comes last, so listeners see both updated.
    setCaret(begin + static_cast<int>(characters.size()));
    emit(CHANGE);
}

void TextInput::moveCaretTo(Point inText) {
    setCaret(static_cast<int>(layout().caretAt(inText)));
}

Rect TextInput::caretBounds() const {
    const Point place = layout().caretPlace(size_t(caret()));
    // At size 50 the caret is 3 wide; at 12 it would be 0.72 and is widened to 1.
    return {place.x, place.y, std::max(1.0, shownSize() * CARET_WIDTH_OF_SIZE), layout().lineHeight()};
}

void TextInput::render(Painter& painter) {
    const Rect bar = caretBounds();
    const Rect lines = textBounds();
    _scroll = {scrolled(_scroll.x, bar.x, bar.width, lines.x, lines.right(), box().width),
               scrolled(_scroll.y, bar.y, bar.height, lines.y, lines.bottom(), box().height)};
    drawText(painter, Point{} - _scroll);
    // Visible for the first 500 ms after a move, hidden for the next 500, and so on. It is drawn
    // apart from the text, so it also shows in an empty field.
    if (stage().focused() == this && (nowMs() - _caretMovedMs) / BLINK_MS % 2 == 0)
        painter.fill({bar.x - _scroll.x, bar.y - _scroll.y, bar.width, bar.height}, withAlpha(color(), 1));
}

} // namespace eng
