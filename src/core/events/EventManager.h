#pragma once

#include "core/Prelude.h"
#include "core/util/OptionallyCall.h"
#include "engine/base/Dispatcher.h"
#include "engine/formats/Value.h"

#include <functional>
#include <string_view>
#include <utility>

namespace game {

/// The application-wide bus, for parts that hold no reference to each other, and a table of callbacks by name.
///
///     EventManager::add(GameEvent::GAME_COINS_CHANGED, this, &CoinsPanel::refresh);
///     EventManager::dispatch(GameEvent(GameEvent::GAME_COINS_CHANGED));
class EventManager {
public:
    EventManager() = delete;

    // Events. `add` and `remove` take the arguments of Dispatcher's `on` and `off`.
    template <class... A>
    static auto add(std::string_view type, A&&... listener) {
        return bus().on(type, std::forward<A>(listener)...);
    }
    template <class... A>
    static void remove(A&&... listener) {
        bus().off(std::forward<A>(listener)...);
    }
    static bool dispatch(Event& event) { return bus().dispatch(event); }
    static bool dispatch(Event&& event) { return bus().dispatch(event); }
    static Dispatcher& bus();

    // Named callbacks: at most one for each name. It takes nothing, or the list of the arguments of `call`.
    template <class F>
    static void addCallback(std::string_view name, F callback, Object* owner = nullptr) {
        store(
            name, [callback](const Value& arguments) mutable { optionallyCall(callback, arguments); }, owner);
    }
    static void removeCallback(std::string_view name); ///< nothing here calls it
    template <class... A>
    static void call(std::string_view name, const A&... arguments) {
        callWith(name, Value::list({Value(arguments)...}));
    }

private:
    static void store(std::string_view name, std::function<void(const Value&)> callback, Object* owner);
    static void callWith(std::string_view name, const Value& arguments);
};

} // namespace game
