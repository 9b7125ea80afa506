/*
 * Replaces itself with the aiming task of a green super, queued one priority higher, and finishes
 * at once.
 */
#include "match3/specials/supers/green/TaskSuperFruitGreen.h"

#include "match3/play/TaskManager.h"
#include "match3/specials/supers/green/TaskSuperFruitGreenWaitClick.h"

namespace game {

void TaskSuperFruitGreen::start() {
    Task::start();
    taskManager()->addTask(make<TaskSuperFruitGreenWaitClick>(_pos, _super), priority() + 1);
    finish();
}

} // namespace game
