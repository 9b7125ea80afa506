#include "match3/elements/doors/TaskCloseDoors.h"

#include "match3/board/FruitField.h"
#include "match3/board/covers/CellDoorEffect.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/elements/doors/DoorButton.h"
#include "match3/elements/doors/TaskOpenDoors.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

void TaskCloseDoors::start() {
    Task::start();
    if (_previousColor != COLOR_NONE) {
        if (LateTasks& late = *game()->lateTasks(); late.haveTasks()) {
            late.addTask(make<TaskCloseDoors>(_previousColor, _button));
            return finish();
        }
        field()->setDoorsState(
            {.button = _button.slot(), .color = _previousColor, .open = false, .leftRight = true, .topBottom = true});
    }
    taskManager()->addTask(make<TaskOpenDoors>(_button), priority() + 2);
    taskManager()->addTask(make<TaskFall>(), priority() + 1);
    finish();
}

} // namespace game
