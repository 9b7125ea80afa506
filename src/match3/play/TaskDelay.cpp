/*
 * Finishes when its timer fires, or right in `start` if `terminate` had been called before.
 */
#include "match3/play/TaskDelay.h"

#include "engine/time/Clock.h"

namespace game {

void TaskDelay::start() {
    Task::start();
    if (_terminated)
        finish();
    else
        _timer = after(
            _delayMs, [this] { finish(); }, this);
}

void TaskDelay::terminate() {
    _terminated = true;
    cancel(_timer);
    finish();
}

} // namespace game
