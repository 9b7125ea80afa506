/*
 * Counts down the bombs after a swap and queues the loss when one stands at zero.
 */
#include "match3/specials/moves/TaskBombWait.h"

#include "match3/board/FruitField.h"
#include "match3/elements/creatures/Bomb.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/TaskManager.h"
#include "match3/turn/cycle/TaskFinishStep.h"
#include "match3/turn/limits/TaskLose.h"

namespace game {

void TaskBombWait::start() {
    Task::start();
    // countDown() comes last because it changes the bombs, which must not happen without a swap or
    // after a win.
    if (TaskFinishStep::wasSwap() && !game()->isGameWin() && countDown())
        taskManager()->addTask(make<TaskLose>(TaskLose::LOSE_TYPE_BOMB));
    finish();
}

bool TaskBombWait::countDown() {
    bool anyAtZero = false;
    // Does not stop at the first zero, so the remaining bombs are counted too.
    for (Fruit* bomb : field()->getBombs())
        if (!bomb->isInClosedArea() && static_cast<Bomb*>(bomb)->upLifesCount() == 0)
            anyAtZero = true;
    return anyAtZero;
}

} // namespace game
