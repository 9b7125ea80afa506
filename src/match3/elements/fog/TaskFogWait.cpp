#include "match3/elements/fog/TaskFogWait.h"

#include "match3/board/FruitField.h"
#include "match3/elements/fog/TaskGenerateFog.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

void TaskFogWait::start() {
    Task::start();
    const bool cleared = std::exchange(field()->fogCleared, false);
    if (game()->wasSwap && !cleared)
        taskManager()->addTask(make<TaskGenerateFog>(), priority() + 10);
    finish();
}

} // namespace game
