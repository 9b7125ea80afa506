#include "match3/turn/cycle/TaskCheckVictory.h"

#include "core/log/Log.h"

namespace game {

void TaskCheckVictory::start() {
    Log::add("---");
    TaskLate::start();
}

} // namespace game
