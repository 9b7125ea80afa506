#pragma once

#include "engine/base/Event.h"

namespace eng {

/// A key that prints has the code of its unshifted character: `Key('a')`.
enum class Key : int {
    None = 0, ///< text that came without a key of its own
    Backspace = 8,
    Tab = 9,
    Enter = 13,
    Space = 32,
    Delete = 127,
    Back = 0x1000000, ///< Escape
    Menu,             ///< F1
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
};

/// "keyDown" and "keyUp": heard on the stage and then, unless stopped, by the object that has the focus.
/// A "keyDown" of `Key::Back` that nobody prevents ends the application.
class KeyEvent : public Event {
public:
    static constexpr std::string_view KEY_DOWN = "keyDown";
    static constexpr std::string_view KEY_UP = "keyUp";

    KeyEvent(std::string_view type, Key code, std::string text = "", bool repeat = false);
    std::unique_ptr<Event> clone() const override;
    std::string_view className() const override { return "KeyEvent"; }

    Key code;
    std::string text; ///< what it types, as UTF-8
    bool repeat;      ///< a further down of a key that is held
};

} // namespace eng
