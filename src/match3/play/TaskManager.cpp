/*
 * Chooses tasks, starts them and takes the turn back when they finish or fail. `finishSelf` leads
 * to `next`, which retires the current task, picks the first of the highest priority and has it
 * started, at once or by a deferred call. A pending start is either `_deferredStart` or
 * `_startDue`, and the task carries its run mark meanwhile. Whoever withdraws the start must clear
 * that mark too, or `play` would take the task for started.
 */
#include "match3/play/TaskManager.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/play/TaskLog.h"

#include <algorithm>

namespace game {

namespace {

constexpr double RETRY_AFTER_FAILURE_MS = 200;
/// A cycle in which no task waits would otherwise never give the frame back.
constexpr int MAX_STARTS_AT_ONCE = 200;

std::string priorityText(int priority) {
    return Log::enabled() ? "(priority:" + std::to_string(priority) + ")" : "";
}

/// A task that fails to stop must not take the turn with it.
void stopGuarded(Task& task, const char* message, const char* reportTag) {
    try {
        task.stop();
    } catch (const std::exception& error) {
        Log::e(message, error);
        Autolog::sendLogToServer(reportTag + task.taskName(), error);
    }
}

/// Also ends the calls that are tied to it.
void dropUnfinished(Task& task) {
    task.destroy();
    task.dispose();
}

// Exceptions that are not an `Error` are reported under 0.
int errorId(const std::exception& error) {
    const auto* ours = dynamic_cast<const Error*>(&error);
    return ours ? ours->id() : 0;
}

} // namespace

void TaskManager::addTask(Ref<Task> task, int priority) {
    Log::i("[TaskManager]:: + add task:", task->taskName(), priorityText(priority));
    _tasks.push_back(task);
    // With 4 as the highest priority queued, a task without one gets 5. It is already in the list
    // here and counts with the priority it has, so a fresh one in an empty list gets 1.
    task->init(priority < 0 ? maxPriority() + 1 : priority);
}

void TaskManager::addUrgentTask(Ref<Task> task, int priority) {
    Log::i("[TaskManager]:: add urgent task:", task->taskName(), priorityText(priority));
    _tasks.insert(_tasks.begin(), task);
    task->init(priority < 0 ? maxPriority() : priority);
}

void TaskManager::removeTask(const Task* task) {
    const auto place = std::find(_tasks.begin(), _tasks.end(), task);
    if (place == _tasks.end())
        return;
    (*place)->keepForTurn(); // it is often the caller
    _tasks.erase(place);
}

void TaskManager::play() {
    Log::add("[TaskManager]::play - Run tasks");
    _isPlay = true;
    if (!_current)
        next();
    else if (!_current->isRun())
        startCurrent();
    else
        Log::w("[TaskManager] :: " + _current->taskName(), "already started");
}

void TaskManager::stop() {
    // A task that may not be terminated runs on through the pause, and a later `play` finds it
    // running and leaves it alone.
    if (const Ref<Task> task = _current; task && task->canTerminate())
        stopGuarded(*task, "TaskManager.stop error", "taskmanager_stop_");
    // Withdraws a start still to come, whether or not the task can be terminated; `play` makes up
    // for it.
    dropDeferredStart();
    _isPlay = false;
    Log::add("[TaskManager] Stop tasks");
}

void TaskManager::skip() {
    if (const Ref<Task> task = _current; task && task->canTerminate())
        task->finish();
}

void TaskManager::finishSelf(const Task* task) {
    // A late call from a task that is no longer current must not end the turn of another.
    if (!_current || _current->id() != task->id())
        return;
    // Must come before `next`, which would otherwise find the finished task in the list and could
    // choose it again.
    removeTask(task);
    next();
}

void TaskManager::destroy() {
    Log::add("[TaskManager] ::destroy");
    stop();
    Log::add("[TaskManager] ::removeAll");
    cancel(_retryTimer);
    // `_current` is emptied before the call, so a `finish` from inside `stop` matches nothing and
    // sets no new task going.
    if (const Ref<Task> task = std::exchange(_current, nullptr); task && task->isRun())
        task->stop();
    while (!_tasks.empty()) {
        const Ref<Task> task = _tasks.back();
        _tasks.pop_back();
        task->keepForTurn();
        dropUnfinished(*task);
    }
}

void TaskManager::setCurrentTask(Ref<Task> task) {
    // Has to come before the exchange, because it clears the run mark on whatever `_current`
    // holds.
    dropDeferredStart();
    _current = std::move(task);
}

int TaskManager::currentPriority() const {
    return _current ? _current->priority() : maxPriority();
}

int TaskManager::maxPriority() const {
    int highest = 0;
    for (const Ref<Task>& task : _tasks)
        highest = std::max(highest, task->priority());
    return highest;
}

bool TaskManager::canTerminate() const {
    return !_current || _current->canTerminate();
}

bool TaskManager::hasTaskInStack(const Task* task) const {
    return std::find(_tasks.begin(), _tasks.end(), task) != _tasks.end();
}

std::string TaskManager::toString() const {
    std::string text = _isPlay ? "playing:" : "paused:";
    for (const Ref<Task>& task : _tasks)
        text += (task == _current ? " *" : " ") + task->taskName() + "@" + std::to_string(task->priority());
    return text;
}

void TaskManager::next() {
    keepForTurn(); // the task that starts here may end the level
    retireCurrent();

    // Read after the retiring, so a permanent task that just went to the back competes again,
    // behind its equals.
    const int highest = maxPriority();
    const auto chosen = std::find_if(_tasks.begin(), _tasks.end(), [&](Task* t) { return t->priority() == highest; });
    if (chosen == _tasks.end())
        return;
    _current = *chosen;
    Log::n("[TaskManager]# try start task:", _current->taskName(), priorityText(highest));

    if (!_isPlay)
        Log::w("[TaskManager] Tasks on pause. Skip");
    else if (_current->permanent())
        startCurrent();
    else
        startNextFrame();
}

void TaskManager::retireCurrent() {
    dropDeferredStart();
    const Ref<Task> task = _current;
    if (!task)
        return;
    task->keepForTurn();
    stopGuarded(*task, "TaskManager.next error", "taskmanager_next_");
    _current = nullptr;
    // Only `finishSelf` leads here with a current task, and it has removed the task from the list,
    // so this puts it back at the end.
    if (task->permanent())
        _tasks.push_back(task);
    else
        task->destroy();
}

void TaskManager::startNextFrame() {
    // Marked while it still waits, so another `play` in the same frame does not start it a second
    // time.
    _current->setRun(true);
    const auto start = [this] {
        // The call has come. If it stayed noted, a later `dropDeferredStart` would take the
        // running task for a waiting one and clear its mark.
        _deferredStart = nullptr;
        startCurrent();
    };
    _deferredStart = call(0, start, this);
}

/// The task then counts as not started, so `play` starts it.
void TaskManager::dropDeferredStart() {
    // Without a pending start there may be no current task, or one that really runs and must keep
    // its mark.
    if (!_deferredStart && !_startDue)
        return;
    if (_deferredStart)
        scheduler().remove(std::exchange(_deferredStart, nullptr));
    _startDue = false;
    _current->setRun(false);
}

/// Tasks that finish inside their own start follow each other in this loop, not ever deeper on the stack.
void TaskManager::startCurrent() {
    _current->setRun(true);
    _startDue = true;
    // Reached from inside a task's `start`: the loop already on the stack sees `_startDue` and
    // goes on with the new task.
    if (_starting)
        return;
    keepForTurn();
    _starting = true;
    // Each round takes the mark, and a task that finishes within its `start` sets it again through
    // `next`. Rounds 0 to 199 start a task directly; a start due in round 200 is put off to the
    // next frame, which ends the loop.
    for (int starts = 0; std::exchange(_startDue, false); ++starts) {
        if (starts == MAX_STARTS_AT_ONCE)
            startNextFrame();
        else
            tryStart(*Ref<Task>(_current));
    }
    _starting = false;
}

void TaskManager::tryStart(Task& task) {
    // Noted before the start, so a task that throws is in the record as well.
    if (taskLog().recording)
        taskLog().started.push_back({task.taskName(), task.priority()});
    try {
        task.start();
    } catch (const std::exception& error) {
        Log::e("[TaskManager]:: task", task.taskName(), "error", error);
        Autolog::sendLogToServer("error_task_" + task.taskName() + "_" + std::to_string(errorId(error)), error);
        dropFailed(task);
    }
}

void TaskManager::dropFailed(Task& task) {
    // A task that fails leaves for good, even a permanent one: it does not pass through
    // `retireCurrent`, which would queue it again.
    removeTask(&task);
    stopGuarded(task, "[TaskManager]::next error", "taskmanager_next_");
    dropUnfinished(task);
    if (_current != &task)
        return; // it had finished before it failed
    _current = nullptr;
    const auto chooseUnlessChosen = [this] {
        // During the wait `play` may have chosen a task already, and `next` would retire it.
        if (!_current)
            next();
    };
    _retryTimer = after(RETRY_AFTER_FAILURE_MS, chooseUnlessChosen, this);
}

} // namespace game
