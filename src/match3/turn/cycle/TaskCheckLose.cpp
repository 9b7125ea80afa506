#include "match3/turn/cycle/TaskCheckLose.h"

#include "core/log/Log.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/TaskLose.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

void TaskCheckLose::start() {
    Task::start();
    setCanTerminate(true);
    if (!game()->lateTasks()->haveTasks() && !game()->isGameWin()) {
        if (game()->isGameLose()) {
            Log::add("isGameLose");
            game()->stop();
        } else if (game()->loseCondition()->check()) {
            taskManager()->addTask(make<TaskLose>(TaskLose::LOSE_TYPE_LOSE), priority() + 1);
        }
    }
    finish();
}

} // namespace game
