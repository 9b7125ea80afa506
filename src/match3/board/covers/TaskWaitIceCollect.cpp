#include "match3/board/covers/TaskWaitIceCollect.h"

namespace game {

void TaskWaitIceCollect::start() {
    Task::start();
    if (_finished)
        finish();
}

void TaskWaitIceCollect::finish() {
    _finished = true;
    if (isRun())
        Task::finish();
}

} // namespace game
