#include "core/events/EventManager.h"

#include "engine/base/Callback.h"
#include "engine/base/RunState.h"

#include <map>
#include <string>

namespace game {
namespace {

struct Bus : Dispatcher {
    std::map<std::string, Callback<const Value&>> callbacks;
};

} // namespace

Dispatcher& EventManager::bus() {
    return runState<Bus>();
}

void EventManager::store(std::string_view name, std::function<void(const Value&)> callback, Object* owner) {
    runState<Bus>().callbacks[std::string(name)] = {std::move(callback), owner};
}

void EventManager::removeCallback(std::string_view name) {
    runState<Bus>().callbacks.erase(std::string(name));
}

void EventManager::callWith(std::string_view name, const Value& arguments) {
    const auto& callbacks = runState<Bus>().callbacks;
    const auto found = callbacks.find(std::string(name));
    if (found == callbacks.end())
        return;
    // A copy, because the callback may remove or replace itself.
    const Callback<const Value&> callback = found->second;
    callback(arguments);
}

} // namespace game
