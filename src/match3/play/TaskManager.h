#pragma once

#include "match3/play/Task.h"

#include <string>
#include <vector>

namespace eng {
class DelayedCall;
}

namespace game {

/// Runs the tasks of one level, one at a time: the first in the list among those of the highest priority.
///
/// The pacing is part of the game. A permanent task starts the moment it is chosen, any other a frame later, so a
/// cascade removes one piece a frame. The running task stays in the list and counts for `maxPriority`.
class TaskManager : public Object {
public:
    /// Of the turn cycle. Whatever it sets off is queued above it, so an urgent task of this priority runs when all of
    /// that has ended, before the cycle goes on.
    static constexpr int CYCLE_PRIORITY = 0;

    // Queuing; it never starts anything by itself.
    /// Behind the others of its priority. Without a priority: above everything that is queued.
    void addTask(Ref<Task> task, int priority = -1);
    /// Before the others of its priority. Without a priority: at the highest one present.
    void addUrgentTask(Ref<Task> task, int priority = -1);
    /// Only takes it out of the list.
    void removeTask(const Task* task);

    // Running. A new manager is paused.
    void play();
    void stop();
    /// Ends the current task where `canTerminate` allows it.
    void skip();
    /// What `Task::finish` calls.
    void finishSelf(const Task* task);
    /// Pauses and empties the list. The manager can be filled and played again.
    void destroy();

    // What is going on.
    bool isPlay() const { return _isPlay; }
    Task* currentTask() const { return _current; }
    /// Puts another task in the place of the current one, which stays in the list; `play` then starts it.
    void setCurrentTask(Ref<Task> task);
    int currentPriority() const;
    int maxPriority() const;
    bool canTerminate() const;
    bool hasTaskInStack(const Task* task) const;
    /// The list as one line, the current task marked.
    std::string toString() const;

private:
    void next();
    void retireCurrent();
    void startNextFrame();
    void dropDeferredStart();
    void startCurrent();
    void tryStart(Task& task);
    void dropFailed(Task& task);

    std::vector<Ref<Task>> _tasks;
    Ref<Task> _current;
    Ref<DelayedCall> _deferredStart; ///< starts the current task in the next frame
    int _retryTimer = 0;
    bool _isPlay = false;
    bool _starting = false; ///< a task's `start` is on the stack
    bool _startDue = false; ///< the current task starts as soon as that call has returned
};

} // namespace game
