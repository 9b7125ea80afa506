#include "match3/turn/bonus/TaskWinnerBonusActivateStep.h"

#include "match3/board/FruitField.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/turn/bonus/TaskWinnerBonusGenerateStep.h"

namespace game {

void TaskWinnerBonusActivateStep::start() {
    Task::start();
    bool active = game()->lateTasks()->postActivate();
    if (!active) {
        for (Fruit* special : field()->getAllWithActivationFruits()) {
            taskManager()->addTask(make<TaskRemoveOne>(special->cell()), priority() + 1);
            active = true;
        }
        taskManager()->addTask(make<TaskFall>(), priority());
    }
    if (active)
        taskManager()->addTask(make<TaskWinnerBonusActivateStep>(), priority());
    else
        taskManager()->addTask(make<TaskWinnerBonusGenerateStep>(), priority());
    finish();
}

} // namespace game
