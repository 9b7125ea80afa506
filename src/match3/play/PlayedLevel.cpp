/*
 * Registers the level in play as a weak reference in the run state, and answers questions of kind
 * from its parameters.
 */
#include "match3/play/PlayedLevel.h"

#include "engine/base/RunState.h"
#include "rules/LevelParams.h"

namespace game {

void PlayedLevel::made() {
    Object::made();
    runState<Weak<PlayedLevel>>() = this;
}

PlayedLevel* PlayedLevel::instance() {
    const Weak<PlayedLevel>* current = runStateIfMade<Weak<PlayedLevel>>();
    return current ? current->get() : nullptr;
}

void PlayedLevel::resign() {
    // Another level may have registered meanwhile, and its entry must survive this one's leaving.
    if (instance() == this)
        runState<Weak<PlayedLevel>>() = nullptr;
}

bool PlayedLevel::isDominoLevel() const {
    return _params && _params->isDominoLevel();
}

bool PlayedLevel::isGameTypeTime() const {
    return _params && _params->gameType == LevelType::GAME_TYPE_TIME;
}

} // namespace game
