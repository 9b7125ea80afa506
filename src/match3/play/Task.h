#pragma once

#include "core/Prelude.h"
#include "engine/base/Dispatcher.h"

#include <functional>
#include <string>

namespace game {

class FruitField;
class PlayedLevel;
class TaskManager;

/// One thing that happens on the board: the wait for the player, a swap, one removal, a fall, a pause. The level's
/// `TaskManager` runs tasks one at a time; a task holds the turn from its `start` until it calls `finish`.
class Task : public Dispatcher {
public:
    Task();

    // Called by the manager. Overrides of `start` call the base first; those of `stop` end their timers and input.
    virtual void init(int priority) { _priority = priority; }
    virtual void start() { _isRun = true; }
    virtual void stop() { _isRun = false; }
    /// The task has left the manager for good: let go of what it holds.
    virtual void destroy() {}

    /// Hands the turn back. Ignored unless this is the current task, so a late or second call does no harm.
    virtual void finish();

    // How the manager treats it.
    int priority() const { return _priority; }
    void setPriority(int priority) { _priority = priority; } ///< nothing here calls it
    bool isRun() const { return _isRun; }
    void setRun(bool run) { _isRun = run; }
    /// Belongs to the turn cycle, and is queued again when it finishes.
    bool permanent() const { return _permanent; }
    void setPermanent(bool permanent) { _permanent = permanent; }
    /// Whether a pause may stop it (it is started anew afterwards) and a skip may end it.
    virtual bool canTerminate() const { return _canTerminate; }
    void setCanTerminate(bool can) { _canTerminate = can; }

    // What the clock asks when the time runs out. A booster may be terminated from its making until it is applied.
    enum class Role { Work, PlayerWait, SuperAim, Booster };
    virtual Role role() const { return Role::Work; }

    // For logs and reports.
    /// No other task of the run has this number.
    int64_t id() const { return _id; }
    const std::string& taskName() const;

protected:
    // The running level; none once it was left.
    static PlayedLevel* game();
    static TaskManager* taskManager();
    static FruitField* field();

    /// A delayed call that keeps this task alive until it comes, also after the task has finished, and that ends with
    /// the level.
    void later(double seconds, std::function<void()> action);
    /// For a task that may end the level: calls `decide` as soon as nothing is on its way that could still change the
    /// result, and no dialog holds the turn. A task that has been stopped by then decides nothing.
    void afterLandings(std::function<void()> decide);

private:
    int64_t _id;
    int _priority = 0;
    bool _isRun = false;
    bool _permanent = false;
    bool _canTerminate = false;
};

/// A task of the turn cycle.
class TaskPermanent : public Task {
public:
    TaskPermanent() { setPermanent(true); }
};

} // namespace game
