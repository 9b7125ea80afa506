#include "match3/turn/goals/BossVictory.h"

#include "core/log/Log.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/play/LevelState.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

#include <algorithm>

namespace game {

namespace {

struct Boss {
    int hitPoints = 0;
    CryptInt hits;
    int gunShots = 0;
};

Boss& boss() {
    return levelState<Boss>();
}

} // namespace

BossVictory::BossVictory(int type, int hitPoints)
    : ElementVictory(type, hitPoints), _damagePlus(levelHost().player->getCurrentBoostToBossDamage()) {
    boss() = Boss{hitPoints, CryptInt(), 0};
}

bool BossVictory::isCondition(int type, int scoreBonus, Shape) {
    return accepts(type, scoreBonus) || type == PUZZLE || VictoryCondition::isCondition(type, scoreBonus);
}

void BossVictory::change(int type, int amount, Shape) {
    if (_elementType == FIREBALL && type == FIREBALL)
        ++boss().gunShots;
    // A butterfly hurts through the level's bonus damage instead.
    if (const std::optional<int> hit = worth(type, amount); hit && _elementType != BUTTERFLY)
        boss().hits.add(*hit + _damagePlus);
    askForVictory();
    Log::i("Boss life: ", need() - count(), "/", need());
    draw();
    VictoryCondition::change(type, amount);
}

void BossVictory::draw() {
    if (PlayedLevel* game = PlayedLevel::instance()) {
        game->updateScores();
        game->panel()->victoryChange(_elementType, count(), _need.value());
    }
    VictoryCondition::draw();
}

bool BossVictory::check() const {
    return damage() >= need() && VictoryCondition::check();
}

int BossVictory::need() const {
    return boss().hitPoints;
}

int BossVictory::count() const {
    return boss().hits.value();
}

int BossVictory::limitedCount() const {
    return std::min(need(), damage());
}

int BossVictory::gunCount() const {
    return boss().gunShots;
}

int BossVictory::damage() const {
    const PlayedLevel* game = PlayedLevel::instance();
    return count() + (game ? game->bonusSuperScore() : 0);
}

} // namespace game
