/*
 * Wraps a type and its data in a temporary event that is gone once send() returns.
 */
#include "match3/play/GameScreenEvent.h"

#include "engine/base/Dispatcher.h"

namespace game {

GameScreenEvent::GameScreenEvent(const char* type, std::any data) : Event(type, false, false, std::move(data)) {}

void GameScreenEvent::send(Dispatcher& channel, const char* type, std::any data) {
    channel.dispatch(GameScreenEvent(type, std::move(data)));
}

} // namespace game
