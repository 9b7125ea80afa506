/*
 * Takes a creature from its cell to the goal panel. leave notes its points and counts it as
 * collected, fly moves and scales it along a tween, and land scores it and disposes it.
 */
#include "match3/elements/SelfFlyingFruit.h"

#include "engine/tween/Scheduler.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/GoalFlights.h"
#include "match3/screen/LevelScreen.h"

namespace game {

SelfFlyingFruit::SelfFlyingFruit(int type, int color) : Fruit(type, color) {}

SelfFlyingFruit::~SelfFlyingFruit() = default;

void SelfFlyingFruit::dispose() {
    // The note of points is dropped here and not in land, so it also ends when the creature is
    // disposed before it arrives.
    _points = nullptr;
    Fruit::dispose();
}

void SelfFlyingFruit::leave() {
    _points = GoalFlights::notePoints();
    countAsCollected();
}

void SelfFlyingFruit::countForGoal() const {
    constexpr double BOSS_HEALTH_SHARE = 0.03;
    GoalFlights::countSpecial(rank(), BOSS_HEALTH_SHARE);
}

Point SelfFlyingFruit::goalPoint() const {
    // The panel's point is converted because the flight runs in the coordinates of the animation
    // layer.
    return animationLayer()->toLocal(PlayedLevel::instance()->panel()->getCoordOfCondition(rank()));
}

double SelfFlyingFruit::secondsToGoal() const {
    // The time grows evenly with x: 0.8 seconds from the first column, 1.05 from the middle and
    // 1.3 from the last column of a board of full size.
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
