/*
 * Hits the neighbours of the boss's target, then shatters and deletes the target itself if
 * mayDelete() allows it.
 */
#include "match3/specials/boss/TaskRemoveOneByBoss.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"

namespace game {

void TaskRemoveOneByBoss::removeFruit() {
    Log::e("Boss Remove task");
    if (!_fruit || !_fruit->slot())
        return;
    burnNeighbors();
    if (!mayDelete())
        return;
    _fruit->playShatter();
    field()->delFruit(_fruit);
}

} // namespace game
