/*
 * Moves balls along a fixed list of board slots. move() advances a ball on the board at once, cell
 * by cell, and collects the corners it passes; roll() then lets the picture follow them in one
 * tween, and endRoll() removes a ball that has arrived. A count of rolling balls per level, raised
 * in roll() and lowered in endRoll(), tells tryFinishTaskMove() when the current TaskBallMove may
 * end.
 */
#include "match3/elements/balls/Ball.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FlyingCell.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/balls/BallAnimation.h"
#include "match3/elements/balls/TaskBallMove.h"
#include "match3/play/LevelState.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

namespace {

struct Balls {
    int rolling = 0;
};

TaskManager& tasks() {
    return *PlayedLevel::instance()->taskManager();
}

/// The point that lies `steps` along a way of at least two corners.
Point pointOn(const std::vector<Point>& way, double steps) {
    // Capped so that the very end still has a leg to lie on: with three corners and steps at 2.0,
    // leg is min(2, 1) = 1 and the factor 1.0, which gives the last corner.
    const size_t leg = std::min(static_cast<size_t>(steps), way.size() - 2);
    return way[leg] + (way[leg + 1] - way[leg]) * (steps - static_cast<double>(leg));
}

} // namespace

Ball::Ball(const Value& config) : Fruit(BALL, COLOR_NONE) {
    // A place that is left out leaves no gap in _steps, so the steps around it follow each other.
    // Unless they join on the board, the ball stops there.
    for (const Value& place : config["config"].items()) {
        if (const Slot step = place.has("x") && place.has("y") ? Slot(place["x"].toInt(), place["y"].toInt()) : Slot())
            _steps.push_back(step);
        else
            Log::w("[Ball] a step of the road is not on the board:", place);
    }
}

Ball::~Ball() = default;

bool Ball::wantDie() const {
    // Written as a sum because size() - 1 would wrap around for an empty road. Such a ball has
    // never arrived.
    return _curentStep + 1 == _steps.size() || (cell() && cell()->spawnId() == SPAWN_BALL_DROP);
}

void Ball::askForMove() const {
    if (!isInClosedArea())
        tasks().addTask(make<TaskBallMove>(), tasks().currentPriority());
}

Ref<Task> Ball::taskAfterFall() const {
    return hasMove() ? make<TaskBallMove>() : nullptr;
}

std::vector<Slot> Ball::roadAhead() const {
    std::vector<Slot> road;
    // Pieces lying on the road do not end it here, unlike in hasMove(), which looks only at the
    // next step.
    for (size_t step = _curentStep + 1; canGoOn() && step < _steps.size(); ++step) {
        const Slot next = slotOfStep(step);
        if (!isTogether(slotOfStep(step - 1), next) || gameField()->isCloseDoorsArea(next))
            break;
        road.push_back(next);
    }
    return road;
}

bool Ball::canGoOn() const {
    return slot() && _curentStep + 1 < _steps.size() && !isInClosedArea();
}

/// A step without a firm cell lies on the platform that started there, wherever that is now.
Slot Ball::slotOfStep(size_t step) const {
    const Cell* cell = gameField()->getCellAt(_steps[step]);
    if (cell && !cell->isFlying() && !cell->isWhiteCell())
        return cell->slot();
    for (const Cell* platform : gameField()->getCellsByType(CELL_FLYING))
        if (static_cast<const FlyingCell*>(platform)->createXY() == _steps[step])
            return platform->slot();
    return {};
}

/// None when it has no cell or lies behind closed doors.
Slot Ball::nextSlot() const {
    // Callers test canGoOn() first, since slotOfStep() indexes _steps without a check of its own.
    const Slot next = slotOfStep(_curentStep + 1);
    return gameField()->isCloseDoorsArea(next) ? Slot() : next;
}

bool Ball::isFree(Slot next) const {
    return isTogether(slotOfStep(_curentStep), next) && !gameField()->getOccupant(next);
}

void Ball::move() {
    // Marked before it pushes: two balls that meet head-on would push each other without end.
    if (!canGoOn() || std::exchange(_isMoving, true))
        return;
    // Read before the loop, because afterwards _curentStep + 1 may lie past the end of the road.
    // The first step alone decides the movement for the whole roll.
    const bool toTheRight = _steps[_curentStep].x() < _steps[_curentStep + 1].x();
    std::vector<Point> way{slot().corner()};
    while (canGoOn()) {
        const Slot next = nextSlot();
        // A ball in the way gets its chance first, and passes it on to the next, so a row of balls
        // moves up within one task whatever order they are visited in.
        if (auto* ahead = dynamic_cast<Ball*>(gameField()->getFruitAt(next)))
            ahead->move();
        if (!isFree(next))
            break;
        ++_curentStep;
        gameField()->swap(slot(), next, false);
        way.push_back(next.corner());
    }
    // A ball that got nowhere is unmarked at once, so that a later task can move it. One that
    // rolls stays marked until endRoll().
    _isMoving = way.size() > 1;
    if (_isMoving)
        roll(std::move(way), toTheRight);
}

/// The tween belongs to the level and has no target, so the roll ends whatever becomes of the ball.
void Ball::roll(std::vector<Point> way, bool toTheRight) {
    ++levelState<Balls>().rolling;
    _skin->playState(toTheRight ? BallAnimation::MOVE_LEFT : BallAnimation::MOVE_RIGHT);
    // The tween's value counts legs: four corners give a length of 3, and at 1.5 the picture is
    // halfway along the second leg.
    const auto length = static_cast<double>(way.size() - 1);
    const auto follow = [this, way = std::move(way)](double steps) {
        if (slot())
            setPosition(pointOn(way, steps));
    };
    tween(nullptr, MOVE_TIME)
        ->to([] { return 0.0; }, follow, length)
        ->onDone([this] { endRoll(); })
        ->owner(levelOwner());
}

void Ball::endRoll() {
    _isMoving = false;
    --levelState<Balls>().rolling;
    _skin->nextAnimation = BallAnimation::IDLE2;
    // The move queued after the removal lets balls that were held up by this one try again.
    if (slot() && wantDie()) {
        SoundManager::playSound(MSound::ICE_DOWN);
        tasks().addTask(make<TaskRemoveOne>(this));
        tasks().addTask(make<TaskBallMove>(), tasks().maxPriority());
    }
    // Comes after the count was lowered, or the last ball to stop would still find itself counted
    // and leave the task open.
    tryFinishTaskMove();
}

void Ball::tryFinishTaskMove() {
    if (auto* task = dynamic_cast<TaskBallMove*>(tasks().currentTask()); task && levelState<Balls>().rolling == 0)
        task->finish();
}

void Ball::draw() {
    createContainer();
    _container->add(_skin = make<BallAnimation>());
}

} // namespace game
