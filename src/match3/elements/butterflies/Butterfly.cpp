#include "match3/elements/butterflies/Butterfly.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/elements/butterflies/ButterflyAnimation.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/GoalFlights.h"
#include "match3/screen/LevelScreen.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr double SCALE_TO = 0.75;
constexpr double BOARD_SIZE = FIELD_MAX_SIZE * CELL_WIDTH;
constexpr Point BEYOND_THE_BOARD{13 * CELL_WIDTH, BOARD_SIZE / 2};

bool isGoal() {
    return PlayedLevel::instance()->victoryCondition()->isCondition(BUTTERFLY);
}

} // namespace

Butterfly::Butterfly(int code)
    : SelfFlyingFruit(BUTTERFLY, COLOR_NONE), _life(std::clamp(START_LIFE - (code - BUTTERFLY_1), 1, START_LIFE)) {}

Butterfly::~Butterfly() = default;

void Butterfly::draw() {
    createContainer();
    _container->add(_skin = make<ButterflyAnimation>(_life));
}

void Butterfly::burnNearCombination(int, const std::vector<Cell*>&) {
    if (const Cell* place = cell(); place && !isInClosedArea() && !place->isMaple() && !place->isDarkness())
        damage({});
}

void Butterfly::damage(const Hit&) {
    if (_life == 0)
        return;
    ensureDrawn();
    _skin->change(_life);
    if (--_life == 0)
        leaveBoard();
}

void Butterfly::leaveBoard() {
    SoundManager::playSound(MSound::BUTTERFLY);
    leave();
    gameField()->delFruit(this, true);
    _skin->cbRotate = {[this] { turn(); }, this};
    _skin->cbFly = {[this] { takeOff(); }, this};
    animationLayer()->add(this);
    if (isGoal())
        countForGoal();
}

/// When the boss panel has no place for it, it leaves as if it were no goal.
Butterfly::Course Butterfly::course() const {
    if (isGoal() && !PlayedLevel::instance()->isBossGame())
        return {goalPoint(), goalPoint(), secondsToGoal()};
    if (const Sprite* place = isGoal() ? GoalFlights::bossSlot(BUTTERFLY) : nullptr) {
        const Rect box = place->boundsIn(animationLayer());
        return {{box.x, box.center().y}, box.center(), secondsToGoal()};
    }
    return {BEYOND_THE_BOARD, BEYOND_THE_BOARD, MIN_FLIGHT_SECONDS + SECONDS_ACROSS_BOARD * (1 - x() / BOARD_SIZE)};
}

void Butterfly::turn() {
    const Point away = position() - course().facing;
    _container->setRotation(2 * PI - std::atan2(away.x, away.y));
}

void Butterfly::takeOff() {
    const Course way = course();
    const double shrink = PlayedLevel::instance()->panel()->fieldScale() * SCALE_TO;
    const Point halfSize{std::trunc(width() * shrink / 2), std::trunc(height() * shrink / 2)};
    fly(way.end - halfSize, way.seconds, SCALE_TO);
}

} // namespace game
