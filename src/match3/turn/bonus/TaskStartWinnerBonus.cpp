#include "match3/turn/bonus/TaskStartWinnerBonus.h"

#include "match3/cascade/LateTasks.h"
#include "match3/play/OnItsWay.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/bonus/TaskForceWinLevel.h"
#include "match3/turn/bonus/TaskWinnerBonusActivateStep.h"

namespace game {

namespace {

constexpr double TITLE_PAUSE_MS = 1500;
/// As that of a move: the guns and doors that the bonus sets off come after it, and so never.
constexpr int BONUS_PRIORITY_STEP = 10;

} // namespace

void TaskStartWinnerBonus::start() {
    Task::start();
    const auto startLater = [this] {
        taskManager()->addUrgentTask(make<TaskStartWinnerBonus>(), priority());
        finish();
    };
    if (game()->lateTasks()->postActivate())
        return startLater(); // this super would strike over the title
    if (game()->isGameTypeTime() && OnItsWay::any())
        return afterLandings(startLater); // the bonus spends the seconds that still fly

    const int bonusPriority = priority() + BONUS_PRIORITY_STEP;
    // It runs last, but is queued first: should the bonus fail to start, the level is won all the same.
    taskManager()->addUrgentTask(make<TaskForceWinLevel>(), bonusPriority);
    FruitGame::instance()->startWinnerBonus();
    taskManager()->addTask(make<TaskDelay>(TITLE_PAUSE_MS), bonusPriority + 1);
    taskManager()->addTask(make<TaskWinnerBonusActivateStep>(), bonusPriority + 1);
    finish();
}

} // namespace game
