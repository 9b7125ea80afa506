#include "match3/turn/cycle/TaskCheckVictory.h"

#include "core/log/Log.h"
#include "match3/cascade/LateTasks.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"

namespace game {

void TaskCheckVictory::start() {
    Task::start();
    setCanTerminate(true);
    if (!game()->lateTasks()->postActivate() && game()->victoryCondition()->check())
        game()->updateScores();
    Log::add("---");
    finish();
}

} // namespace game
