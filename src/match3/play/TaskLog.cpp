/*
 * Hands out the one task log of the run.
 */
#include "match3/play/TaskLog.h"

#include "engine/base/RunState.h"

namespace game {

TaskLog& taskLog() {
    return eng::runState<TaskLog>();
}

} // namespace game
