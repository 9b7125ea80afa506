#include "engine/input/KeyEvent.h"

namespace eng {

KeyEvent::KeyEvent(std::string_view type, Key code, std::string text, bool repeat)
    : Event(type, false, type == KEY_DOWN), code(code), text(std::move(text)), repeat(repeat) {}

std::unique_ptr<Event> KeyEvent::clone() const {
    return std::make_unique<KeyEvent>(type, code, text, repeat);
}

} // namespace eng
