/*
 * Queues new fog after a swap during which none was cleared.
 */
#include "match3/specials/moves/TaskFogWait.h"

#include "match3/board/FruitField.h"
#include "match3/specials/moves/TaskGenerateFog.h"
#include "match3/turn/TaskManager.h"
#include "match3/turn/cycle/TaskFinishStep.h"

namespace game {

void TaskFogWait::start() {
    Task::start();
    // Reset on each run, with or without a swap, so one clearing holds the fog back once.
    const bool cleared = std::exchange(field()->fogCleared, false);
    if (TaskFinishStep::wasSwap() && !cleared)
        taskManager()->addTask(make<TaskGenerateFog>(), priority() + 10);
    finish();
}

} // namespace game
