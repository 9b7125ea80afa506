#include "match3/turn/goals/CollectVictory.h"

#include "core/log/Log.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

#include <algorithm>

namespace game {

bool CollectVictory::isCondition(int type, int scoreBonus, Shape shape) {
    return accepts(type, scoreBonus) || VictoryCondition::isCondition(type, scoreBonus, shape);
}

void CollectVictory::change(int type, int amount, Shape shape) {
    _count.add(worth(type, amount).value_or(0));
    askForVictory();
    VictoryCondition::change(type, amount, shape);
}

void CollectVictory::draw() {
    if (PlayedLevel* game = PlayedLevel::instance()) {
        game->updateScores();
        game->panel()->victoryChange(_elementType, _count.value(), _need.value());
        if (isMet())
            game->panel()->victoryMark(_elementType);
    }
    VictoryCondition::draw();
}

bool CollectVictory::check() const {
    Log::add("CollectVictory.check", _elementType, _count.value(), _need.value(), isMet() ? "+" : "-");
    return isMet() && VictoryCondition::check();
}

int CollectVictory::need() const {
    return _need.value() + VictoryCondition::need();
}

int CollectVictory::count() const {
    return _count.value() + VictoryCondition::count();
}

int CollectVictory::limitedCount() const {
    return std::min(_need.value(), _count.value()) + VictoryCondition::limitedCount();
}

} // namespace game
