#include "match3/elements/bombs/TaskBombWait.h"

#include "match3/board/FruitField.h"
#include "match3/cascade/TaskLose.h"
#include "match3/elements/bombs/Bomb.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

void TaskBombWait::start() {
    Task::start();
    if (game()->wasSwap && !game()->isGameWin() && countDown())
        taskManager()->addTask(make<TaskLose>(TaskLose::LOSE_TYPE_BOMB));
    finish();
}

bool TaskBombWait::countDown() {
    bool anyAtZero = false;
    for (Fruit* bomb : field()->getBombs())
        if (!bomb->isInClosedArea() && static_cast<Bomb*>(bomb)->upLifesCount() == 0)
            anyAtZero = true;
    return anyAtZero;
}

} // namespace game
