#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"

#include <any>
#include <memory>
#include <string_view>
#include <utility>

namespace game {

/// The base of the shared event classes, which take their data right after the type. Open data travels as a Value.
template <class Derived>
class DataEvent : public Event {
public:
    explicit DataEvent(std::string_view type, std::any data = {}, bool bubbles = false, bool cancelable = false)
        : Event(type, bubbles, cancelable, std::move(data)) {}

    std::unique_ptr<Event> clone() const override { return std::make_unique<Derived>(type, data, bubbles, cancelable); }
};

} // namespace game
