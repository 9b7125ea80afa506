#include "core/events/EventBatch.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace game {

void EventBatch::queue(std::string_view type) {
    if (_types.empty())
        after(
            0, [this] { send(); }, this);
    if (std::find(_types.begin(), _types.end(), type) == _types.end())
        _types.emplace_back(type);
}

void EventBatch::dispose() {
    _types.clear();
    Object::dispose();
}

void EventBatch::send() {
    // What a listener changes goes into a batch of its own.
    std::vector<std::string> types = std::exchange(_types, {});
    // Whoever refreshes the lives refreshes their countdown too.
    if (std::find(types.begin(), types.end(), GameEvent::GAME_LIFE_CHANGED) != types.end())
        std::erase(types, GameEvent::GAME_LIFE_RESTORE_TIME_CHANGED);
    for (const std::string& type : types)
        EventManager::dispatch(GameEvent(type));
}

} // namespace game
