#include "match3/turn/bonus/TaskStartWinnerBonus.h"

#include "match3/cascade/LateTasks.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/bonus/TaskForceWinLevel.h"
#include "match3/turn/bonus/TaskWinnerBonusActivateStep.h"

namespace game {

namespace {

constexpr double TITLE_PAUSE_MS = 1500;

} // namespace

void TaskStartWinnerBonus::start() {
    Task::start();
    // It runs last, but is queued first: should the bonus fail to start, the level is won all the same.
    taskManager()->addUrgentTask(make<TaskForceWinLevel>(), priority());
    game()->lateTasks()->postActivate();
    FruitGame::instance()->startWinnerBonus();
    taskManager()->addTask(make<TaskDelay>(TITLE_PAUSE_MS), priority() + 1);
    taskManager()->addTask(make<TaskWinnerBonusActivateStep>(), priority() + 1);
    finish();
}

} // namespace game
