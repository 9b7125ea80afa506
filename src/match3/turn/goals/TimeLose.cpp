#include "match3/turn/goals/TimeLose.h"

#include "core/log/Log.h"
#include "core/time/TimerFPS.h"
#include "match3/cascade/TaskLose.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/LevelScreen.h"

#include <algorithm>

namespace game {

void TimeLose::destroy() {
    if (!_timer)
        return;
    _timer->stop();
    discard(_timer);
}

void TimeLose::setLeft(int left) {
    _timeLeft = std::min(left, _timeSec);
    if (!_timer)
        return;
    _timer->reset();
    updateTimer();
}

void TimeLose::draw() {
    if (PlayedLevel* game = PlayedLevel::instance())
        game->panel()->drawTime(_timeSec, _timeLeft, true);
}

void TimeLose::startTime() {
    Log::i("[TimeLose]::startTimer - isFirstLaunch", !_timer);
    if (!_timer) {
        _timer = make<TimerFPS>(1000);
        _timer->on(TimerFPS::TIMER, this, &TimeLose::onTimer);
    } else if (_timeLeft > 0) {
        _isStopTimer = false;
    }
    updateTimer();
}

void TimeLose::setHeld(bool held) {
    _held = held;
    updateTimer();
}

void TimeLose::addSeconds(int seconds) {
    setLeft(_timeLeft + seconds);
    if (_timer)
        startTime();
    draw();
}

void TimeLose::updateTimer() {
    if (_timer)
        _isStopTimer || _held ? _timer->stop() : _timer->start();
}

void TimeLose::stopTime() {
    Log::i("[TimeLose]::stopTimer");
    if (_timer)
        pauseTimer();
}

void TimeLose::pauseTimer() {
    _isStopTimer = true;
    _timer->stop();
}

void TimeLose::onTimer() {
    Log::i("[TimeLose]::onTimer - time left: ", --_timeLeft);
    if (check()) {
        pauseTimer();
        _timeLeft = 0;
    }
    draw();

    if (!check())
        return;
    if (PlayedLevel* game = PlayedLevel::instance())
        onTimeUp(*game);
    else
        Log::e("[TimeLose]::onTimer - Error: No game!");
}

/// A player who is only thinking or aiming is cut short; whatever is in motion ends first.
void TimeLose::onTimeUp(PlayedLevel& game) {
    TaskManager& tasks = *game.taskManager();
    const Ref<Task> current = tasks.currentTask();
    const Task::Role role = current ? current->role() : Task::Role::Work;
    const bool aimsBooster = role == Task::Role::Booster && current->canTerminate();

    if (game.victoryCondition()->check()) {
        game.updateScores();
        game.checkVictory();
    } else if (role == Task::Role::PlayerWait || role == Task::Role::SuperAim) {
        current->stop();
        tasks.setCurrentTask(make<TaskLose>(TaskLose::LOSE_TYPE_LOSE));
        game.resume();
    } else if (role == Task::Role::Work || aimsBooster) {
        // After a booster that is already applied, the cycle's own check finds the time used up.
        tasks.addUrgentTask(make<TaskLose>(TaskLose::LOSE_TYPE_LOSE), TaskManager::CYCLE_PRIORITY);
    }
    if (aimsBooster)
        game.cancelBooster();
}

} // namespace game
