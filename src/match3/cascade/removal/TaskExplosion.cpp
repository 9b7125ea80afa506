/*
 * Gives explosion tasks their common course: the cells named by a subclass become urgent single
 * removals, the animation starts, and the task finishes or waits for its delay.
 */
#include "match3/cascade/removal/TaskExplosion.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"

namespace game {

void TaskExplosion::start() {
    Task::start();
    addTasks();
    startAnim();
    // A delay has to be started by addTasks or startAnim at the latest to be seen here; endDelay
    // then closes the task.
    if (!_isDelay)
        finish();
}

void TaskExplosion::startDelay(double seconds) {
    _isDelay = true;
    later(seconds, [this] { endDelay(); });
}

void TaskExplosion::removeCells() {
    for (const Slot slot : wantDestroy()) {
        // A removal is announced to the goals as soon as it is made, so none is made for a missing
        // cell.
        if (Cell* cell = field()->getCellAt(slot))
            taskManager()->addUrgentTask(make<TaskRemoveOne>(cell, Shape::None, _initiatorType, NO_BOOSTER, _exploder),
                                         priority());
        else
            Log::w("[TaskExplosion]::removeCells - попытка уничтожить фрукт в не существующей клетке");
    }
}

bool TaskExplosion::checkIfCloudWasBurnedByCombo(Slot slot) const {
    const Fruit* fruit = field()->getFruitAt(slot);
    return fruit && fruit->wasBurnBy(_pos);
}

} // namespace game
