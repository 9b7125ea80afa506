#include "engine/base/Event.h"

namespace eng {

Event::Event(std::string_view type, bool bubbles, bool cancelable, std::any data)
    : type(type), bubbles(bubbles), cancelable(cancelable), data(std::move(data)) {}

std::unique_ptr<Event> Event::clone() const {
    return std::make_unique<Event>(type, bubbles, cancelable, data);
}

std::string toText(const Event& event) {
    const auto flag = [](bool value) { return value ? "true" : "false"; };
    return "[" + std::string(event.className()) + " type=\"" + event.type + "\" bubbles=" + flag(event.bubbles) +
           " cancelable=" + flag(event.cancelable) + "]";
}

} // namespace eng
