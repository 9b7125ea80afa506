/*
 * Takes the element straight off the board once the inherited reach and delete checks pass; a
 * refused removal still finishes.
 */
#include "match3/cascade/removal/TaskDeleteFruit.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"

namespace game {

void TaskDeleteFruit::start() {
    Task::start();
    if (canReachCell()) {
        Log::e("TaskDeleteFruit Remove task");
        if (mayDelete())
            field()->delFruit(_fruit);
    }
    finish();
}

} // namespace game
