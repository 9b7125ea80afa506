#include "match3/turn/cycle/TaskCheckVictory.h"

#include "core/log/Log.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"

namespace game {

void TaskCheckVictory::start() {
    if (game()->victoryCondition()->check())
        game()->updateScores();
    Log::add("---");
    TaskLate::start();
}

} // namespace game
