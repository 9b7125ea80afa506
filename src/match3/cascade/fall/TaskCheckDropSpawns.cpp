#include "match3/cascade/fall/TaskCheckDropSpawns.h"

#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"

namespace game {
namespace {

/// A rune leaves by any exit. A ball knows whether this one ends its way; a butterfly never wants to go.
bool holdsLeaver(const Cell& cell) {
    const Fruit* fruit = cell.fruit();
    return fruit && fruit->isRune() && (isRune(fruit->fruitType()) || fruit->wantDie());
}

bool letsHitThrough(const Cell& cell) {
    const bool shutOff = cell.fruit()->isInClosedArea() && !FruitField::isGameWin();
    return !shutOff && !cell.isStorage() && !cell.isDarkness() && !cell.isMaple() && cell.chainLife() <= 1;
}

} // namespace

/// Only removals that will succeed are queued: the fall searches again, and would find the same element for ever.
void TaskCheckDropSpawns::start() {
    Task::start();
    bool anyLeaves = false;
    for (const Cell* cell : field()->getAllCells()) {
        if (isOneOf(cell->spawnId(), SPAWN_DROP, SPAWN_BALL_DROP) && holdsLeaver(*cell) && letsHitThrough(*cell)) {
            taskManager()->addTask(make<TaskRemoveOne>(cell->fruit()), priority() + 1);
            anyLeaves = true;
        }
    }
    if (anyLeaves)
        taskManager()->addTask(make<TaskFall>(), priority());
    finish();
}

} // namespace game
