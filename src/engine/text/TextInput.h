#pragma once

#include "engine/text/TextField.h"

namespace eng {

class KeyEvent;
class TouchEvent;

/// A text that the player edits. It puts itself on the stage's overlay and stays there until it is removed or disposed;
/// `stage().focus(input)` or a touch on it gives it the keys, and a touch elsewhere takes them away.
///
/// The text begins at the top left. What outgrows the box is scrolled so that the caret stays in sight.
class TextInput : public TextField {
public:
    /// Raised after each edit by the player, not after setText().
    static constexpr const char* CHANGE = "change";
    static constexpr const char* FOCUS_IN = "focusIn";
    static constexpr const char* FOCUS_OUT = "focusOut";

    TextInput(double width, double height, std::string text = "", std::string fontName = "", double size = 12,
              Color color = 0, bool bold = false);
    void made() override;
    void setWidth(double width) override;
    void setHeight(double height) override;

    /// Other names of the font size.
    double size() const { return fontSize(); }
    void setSize(double size) { setFontSize(size); }
    double textHeight() const { return textBounds().height; }

    // What the player may type.
    /// The most characters; 0 for any number. It does not bind setText().
    int maxChars() const { return _maxChars; }
    void setMaxChars(int count);
    /// Several lines wrap, and Enter begins a new one.
    bool multiLine() const { return wrap(); }
    void setMultiLine(bool multiLine) { setWrap(multiLine); }

    // The caret, counted in characters; a line break is one.
    int caret() const;
    /// Cut to the text.
    void setCaret(int index);

protected:
    void render(Painter& painter) override;
    bool keepsLastBreaks() const override { return true; }

private:
    void onKey(KeyEvent& event);
    void onTouch(TouchEvent& event);
    void insert(std::string_view typed);
    void replace(int begin, int end, std::u32string_view characters);
    void moveCaretTo(Point inText);
    Rect caretBounds() const;
    Rect box() const { return contentBounds({}); }

    int _maxChars = 0;
    int _caret = 0;
    std::int64_t _caretMovedMs = 0; ///< the blinking begins anew then
    Point _scroll;
};

} // namespace eng
