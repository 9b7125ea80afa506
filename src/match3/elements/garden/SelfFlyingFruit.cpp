#include "match3/elements/garden/SelfFlyingFruit.h"

#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/host/GoalFlights.h"
#include "match3/host/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/goals/VictoryCondition.h"

namespace game {
namespace {

constexpr double BOSS_HEALTH_SHARE = 0.03;

LevelScreen& levelScreen() {
    return *FruitGame::instance()->panel();
}

} // namespace

void SelfFlyingFruit::countForGoal() const {
    FruitGame& game = *FruitGame::instance();
    VictoryCondition& goals = *game.victoryCondition();
    if (game.isBossGame())
        game.setBonusSuperScore(toInt32(game.bonusSuperScore() + BOSS_HEALTH_SHARE * goals.need()));
    goals.change(rank());
    goals.draw();
}

Point SelfFlyingFruit::goalPoint() const {
    return animationLayer()->toLocal(levelScreen().getCoordOfCondition(rank()));
}

Sprite* SelfFlyingFruit::bossSlot() const {
    const int index = levelScreen().getContainerIndex(rank());
    return index < 0 ? nullptr : levelScreen().getBossItemContainer(index + 1);
}

double SelfFlyingFruit::secondsToGoal() const {
    return MIN_FLIGHT_SECONDS + SECONDS_ACROSS_BOARD * x() / ((FIELD_MAX_SIZE - 1) * CELL_WIDTH);
}

void SelfFlyingFruit::fly(Point target, double seconds, double endScale) {
    const Ref<Tween> flight = tween(this, seconds);
    flight->to("x", target.x)->to("y", target.y)->to("scale", endScale);
    flight->onDone([this] { land(); })->owner(this);
}

void SelfFlyingFruit::land() {
    unHighlight();
    GoalFlights::scoreSpecial(rank());
    dispose();
}

} // namespace game
