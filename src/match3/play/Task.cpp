/*
 * Gives tasks their number and name, their way to the running level, and the means to hand back
 * the turn or wait. `finish` goes to the level's manager, which then chooses the next task.
 * Delayed calls belong to `levelOwner()`, so they end with the level.
 */
#include "match3/play/Task.h"

#include "core/log/Autolog.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/tween/Scheduler.h"
#include "match3/play/LevelState.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

#include <unordered_map>

namespace game {

namespace {

struct TaskRegister {
    int64_t lastId = 0;
    std::unordered_map<const std::type_info*, std::string> names;
};

} // namespace

// Counted up before use: the first task of a run gets 1.
Task::Task() : _id(++runState<TaskRegister>().lastId) {}

void Task::finish() {
    Log::i("- > finish ", taskName());
    if (TaskManager* manager = taskManager()) {
        manager->finishSelf(this);
        return;
    }
    Log::e("No task manager?", stackTrace());
    Log::w("No more field. Tasks stoped");
}

const std::string& Task::taskName() const {
    // Keyed by the dynamic type, so tasks of one class share one entry and the name is worked out
    // once.
    std::string& name = runState<TaskRegister>().names[&typeid(*this)];
    if (name.empty())
        name = Autolog::getObjectClassName(this);
    return name;
}

PlayedLevel* Task::game() {
    return PlayedLevel::instance();
}

TaskManager* Task::taskManager() {
    return game() ? game()->taskManager() : nullptr;
}

FruitField* Task::field() {
    return game() ? game()->field() : nullptr;
}

void Task::later(double seconds, std::function<void()> action) {
    call(
        seconds, [self = Ref<Task>(this), action = std::move(action)] { action(); }, levelOwner());
}

void Task::afterLandings(std::function<void()> decide) {
    if (!isRun())
        return;
    // Asks again through a zero delay until the way is clear; every round begins with the `isRun`
    // test.
    if (OnItsWay::any() || !taskManager()->isPlay())
        later(0, [this, decide = std::move(decide)] { afterLandings(decide); });
    else
        decide();
}

} // namespace game
