/*
 * Keeps the links between a large element and the cells it covers, and passes hits on them to the
 * running level as a removal of the whole element.
 */
#include "match3/board/fruit/StorageFruit.h"

#include "match3/board/Cell.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

void StorageFruit::dispose() {
    removeCells();
    Fruit::dispose();
}

void StorageFruit::addStorageCell(Cell& cell) {
    cell.setStorageItem(this);
    _cells.push_back(&cell);
}

void StorageFruit::damageCell(const Hit& hit) {
    if (PlayedLevel* level = PlayedLevel::instance())
        level->removeFirst(*this, hit.initiatorType, hit.boosterId);
}

void StorageFruit::removeCells() {
    for (Cell* cell : _cells)
        if (cell && cell->storageFruit() == this)
            cell->setStorageItem(nullptr);
    _cells.clear();
}

TaskManager* StorageFruit::taskManager() {
    return PlayedLevel::instance() ? PlayedLevel::instance()->taskManager() : nullptr;
}

} // namespace game
