#include "match3/turn/cycle/TaskLate.h"

#include "match3/cascade/LateTasks.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

void TaskLate::start() {
    Task::start();
    LateTasks& late = *game()->lateTasks();
    if (late.postActivate()) {
        const auto copy = make<TaskLate>();
        copy->setPermanent(false);
        taskManager()->addTask(copy, priority() + 1);
    }
    if (const Ref<Task> closeDoors = late.getCloseDoorTask())
        taskManager()->addTask(closeDoors, priority() + 1);
    finish();
}

} // namespace game
