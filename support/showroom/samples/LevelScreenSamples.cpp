// The level screen in each of its modes.

#include "engine/time/Run.h"
#include "level/screen/ScreenGame.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/VictoryCondition.h"
#include "match3/turn/FruitGame.h"
#include "player/model/UserBoosters.h"
#include "rules/LevelParams.h"
#include "showroom/OpenLevel.h"
#include "showroom/Sample.h"
#include "showroom/Showroom.h"
#include "standin/Finger.h"
#include "ui/hint/Hint.h"

namespace game {
namespace {

constexpr int PLAIN = 1005, TIMED = 1009, BOSS = 1015, POND = 1017, PATCH = 1033;

FruitGame& running() {
    return *FruitGame::instance();
}

void collect(int type, int count) {
    running().victoryCondition()->change(type, count);
    running().victoryCondition()->draw();
    running().updateScores();
}

/// `changes` are keys that take the place of the level's own.
Sample level(std::string state, int number, std::string changes, std::function<void(DisplayObject&)> then = {}) {
    const auto open = [number, changes] {
        UserBoosters::addToBooster(BOOSTER_FIREBALL, 3);
        UserBoosters::addToBooster(BOOSTER_FROZEN, 1);
        UserBoosters::addToBooster(BOOSTER_TORNADO, 12);
        return &Showroom::openLevel(number, changes);
    };
    return {.state = std::move(state),
            .then = std::move(then),
            .screen = "ScreenGame",
            .open = open,
            .close = Showroom::closeLevel};
}

void playOn(DisplayObject&) {
    running().loseCondition()->setLeft(running().loseCondition()->left() - 7);
    running().loseCondition()->draw();
    collect(FRUIT_RED, 24);
    collect(CLOUD, 4);
    collect(FRUIT_GREEN, 112);
}

void aimAtBoss(DisplayObject&) {
    collect(running().levelParams()->victory[0].fruitId, 12);
    Showroom::tap(*running().panel()->getBoosterItem(BOOSTER_FROZEN));
    step(200);
    Finger::tap({4, 4});
}

std::function<void(DisplayObject&)> winningWith(double share) {
    return [share](DisplayObject&) {
        const VictoryCondition& goals = *running().victoryCondition();
        collect(running().levelParams()->victory[0].fruitId, static_cast<int>(goals.need() * share));
    };
}

} // namespace

Samples levelScreenSamples() {
    const auto touchLocked = [](DisplayObject&) {
        Showroom::tap(*running().panel()->getBoosterItem(BOOSTER_LIGHTING));
        step(400);
    };
    Sample first = level("first level", 1001, "{}", touchLocked);
    first.before = [] { Showroom::changeUser({{"mirel_level", 1001}}); };
    first.close = [] {
        step(Hint::TIME_HIDE_HINT);
        Showroom::closeLevel();
    };
    return {
        first,
        level("goals", PATCH, R"({"victory": {"1": 24, "4": 120, "80": 3, "106": 8}})", playOn),
        level("moving goals", POND, R"({"victory": {"90": 6, "106": 12, "118": 4, "160": 10}})"),
        level("clock and settings", TIMED, "{}", tapping("ElementsSettings.BtnSettings")),
        level("domino", POND, R"({"gameType": "domino", "victoryScore": 6000, "victory": {"5": 20},
            "domino": {"combinations": [{"id": 1, "type": "match4_comb", "amount": 3},
                                        {"id": 0, "type": "matchL_comb", "amount": 2}]}})",
              [](DisplayObject&) { running().panel()->setScore(4800); }),
        level("boss", BOSS, R"({"victory": {"4": 1, "80": 1, "106": 1, "118": 1}})", aimAtBoss),
        level("boss and flowers", 120, "{}"),
        level("in a mine", 10004, "{}"),
        level("boss beaten", BOSS, "{}", winningWith(1)),
        level("winner bonus", PLAIN, R"({"victory": {"1": 20}})", winningWith(3)),
    };
}

} // namespace game
