#include "match3/turn/bonus/TaskForceWinLevel.h"

#include "engine/time/Clock.h"
#include "match3/cascade/LateTasks.h"
#include "match3/play/TaskManager.h"
#include "match3/turn/FruitGame.h"

namespace game {

void TaskForceWinLevel::start() {
    Task::start();
    // Above the cycle nobody else would activate a super that still waits.
    if (game()->lateTasks()->postActivate()) {
        taskManager()->addUrgentTask(make<TaskForceWinLevel>(_delayMs), priority());
        finish();
        return;
    }
    const auto win = [] {
        game()->stop();
        FruitGame::instance()->gameWin();
    };
    after(
        _delayMs, [this, win] { afterLandings(win); }, this);
}

} // namespace game
