#include "match3/cascade/fall/TaskFall.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/time/AppTimer.h"
#include "engine/display/Stage.h"
#include "engine/time/App.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/match/TaskFindAllCombinations.h"
#include "match3/play/LevelState.h"
#include "match3/play/TaskManager.h"
#include "match3/search/FallSuggest.h"
#include "rules/LevelParams.h"

#include <algorithm>

namespace game {

namespace {

// A landing at v pixels a millisecond bounces 15·v pixels high and lasts 18·v / CELL_WIDTH seconds.
constexpr double BOUNCE_HEIGHT = 15;
constexpr double BOUNCE_TIME = 18.0 / CELL_WIDTH;
constexpr double RISE_SHARE = 0.3;

/// A process that stood still must not throw the pieces off the board.
constexpr std::int64_t LONGEST_FRAME_MS = 100;

std::optional<FallPlan>& pathCash() {
    return levelState<std::optional<FallPlan>>();
}

} // namespace

void TaskFall::setPathCash(FallPlan plan) {
    pathCash() = std::move(plan);
}

void TaskFall::start() {
    Task::start();
    for (Fruit* fruit : field()->getAllFruits())
        fruit->cleanBurnPoses();
    std::optional<FallPlan> cached = std::exchange(pathCash(), std::nullopt);
    buildTrajectories(cached ? std::move(*cached) : FallSuggest::calc(*field()));
    taskManager()->addUrgentTask(make<TaskFindAllCombinations>(), priority());

    if (_motions.empty())
        return finish();
    _lastFrameMs = appTimer();
    _listeners = make<Object>();
    stage().on(DisplayObject::FRAME, _listeners, [this] { update(); });
    update();
}

/// One trajectory for each unbroken fall: a piece that has to stop on its way lands twice.
void TaskFall::buildTrajectories(const FallPlan& plan) {
    for (int step = 0; step < static_cast<int>(plan.size()); ++step) {
        for (const FruitFallStep& move : plan[step]) {
            auto motion = std::find_if(_motions.begin(), _motions.end(), [&](const Motion& m) {
                return m.trajectory.fruit() == move.fruit && m.trajectory.lastStep() == step;
            });
            if (motion == _motions.end())
                motion = _motions.insert(motion, Motion{{move.fruit, step}});
            motion->trajectory.addWayPoint(move.to.corner());
        }
    }
}

void TaskFall::update() {
    const std::int64_t now = appTimer();
    const std::int64_t elapsed = now - std::exchange(_lastFrameMs, now);
    if (app().inBackground())
        return;
    _timeMs += std::min(elapsed, LONGEST_FRAME_MS);
    bool anyAwaited = false;
    for (Motion& motion : _motions) {
        if (motion.phase != Motion::Phase::Falling)
            continue;
        if (motion.trajectory.updateFruitPosition(_timeMs))
            motion.awaited = false;
        if (motion.trajectory.isComplete())
            bounce(motion);
        anyAwaited = anyAwaited || motion.awaited;
    }
    if (!anyAwaited)
        beginStep();
}

void TaskFall::beginStep() {
    for (Motion& motion : _motions) {
        if (motion.phase == Motion::Phase::Pending && motion.trajectory.startStep() <= _step) {
            // A piece that falls on gives up the bounce of its last landing.
            for (Motion& earlier : _motions)
                if (earlier.phase == Motion::Phase::Bouncing && earlier.trajectory.fruit() == motion.trajectory.fruit())
                    land(earlier);
            motion.phase = Motion::Phase::Falling;
        }
        motion.awaited = motion.phase == Motion::Phase::Falling;
    }
    ++_step;
}

void TaskFall::bounce(Motion& motion) {
    motion.phase = Motion::Phase::Bouncing;
    motion.bounce = make<Object>();
    Fruit* fruit = motion.trajectory.fruit();
    const double floor = motion.trajectory.end().y;
    const double speed = motion.trajectory.speed();

    // The tweens have no target, so nobody who ends the piece's own can keep the fall from ending.
    const auto move = [&](double share, const char* curve, double y) {
        return tween(nullptr, share * BOUNCE_TIME * speed, curve)
            ->to([fruit] { return fruit->y(); }, [fruit](double value) { fruit->setY(value); }, y)
            ->owner(motion.bounce);
    };
    Tween* down = move(1 - RISE_SHARE, "easeOutBounce", floor)->onDone([this, &motion] { land(motion); });
    move(RISE_SHARE, "easeOut", floor - BOUNCE_HEIGHT * speed)->next(down);
    SoundManager::playSound(MSound::DROP_FIELD);
}

void TaskFall::land(Motion& motion) {
    motion.phase = Motion::Phase::Landed;
    motion.bounce->dispose();
    scheduler().removeTweens(motion.trajectory.fruit());
    motion.trajectory.fruit()->setPosition(motion.trajectory.end());
    if (++_fruitsFell == _motions.size())
        finish();
}

void TaskFall::finish() {
    for (const Fruit* fruit : field()->getAllFruits())
        if (const Ref<Task> next = fruit->taskAfterFall()) {
            taskManager()->addTask(next);
            taskManager()->addTask(make<TaskFall>(), taskManager()->maxPriority());
            break;
        }
    Task::finish();
}

void TaskFall::destroy() {
    if (_listeners)
        _listeners->dispose();
    for (const Motion& motion : _motions)
        if (motion.bounce)
            motion.bounce->dispose();
    pathCash().reset();
}

} // namespace game
