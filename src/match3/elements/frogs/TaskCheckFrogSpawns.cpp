#include "match3/elements/frogs/TaskCheckFrogSpawns.h"

#include "core/log/Log.h"
#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/LateTasks.h"
#include "match3/elements/frogs/Frog.h"
#include "match3/play/PlayedLevel.h"

namespace game {

void TaskCheckFrogSpawns::start() {
    Task::start();
    if (game()->wasSwap)
        spawnFrogs();
    finish();
}

void TaskCheckFrogSpawns::spawnFrogs() {
    std::vector<Cell*> spawns = field()->getCellsBySpawnType(SPAWN_FROG);
    while (const std::optional<Cell*> cell = Utils::arrayRandomPop(spawns))
        if (Fruit* fruit = (*cell)->fruit(); canAddFrog() && fruit && canBecomeFrog(*fruit))
            Frog::replace(*fruit)->isNew();
}

/// As with every quota of a level, its period never fires.
bool TaskCheckFrogSpawns::canAddFrog() {
    const std::optional<Quota>& frogs = field()->level().frogsConfig;
    if (!frogs)
        Log::e("Frog cant add, have not frog config");
    return frogs && std::ssize(field()->getFrogs()) < frogs->min;
}

/// Guns, baskets and door buttons have a colour too, but are no pieces.
bool TaskCheckFrogSpawns::canBecomeFrog(const Fruit& fruit) {
    return isColor(fruit.color()) && !fruit.isBomb() && !fruit.isFrog() && fruit.isFruit() &&
           !game()->lateTasks()->isIn(&fruit);
}

} // namespace game
