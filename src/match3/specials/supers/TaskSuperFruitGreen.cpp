#include "match3/specials/supers/TaskSuperFruitGreen.h"

#include "match3/specials/supers/TaskSuperFruitGreenWaitClick.h"
#include "match3/turn/TaskManager.h"

namespace game {

void TaskSuperFruitGreen::start() {
    Task::start();
    taskManager()->addTask(make<TaskSuperFruitGreenWaitClick>(_pos, _super), priority() + 1);
    finish();
}

} // namespace game
