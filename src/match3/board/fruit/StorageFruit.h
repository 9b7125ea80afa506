#pragma once

#include "match3/board/fruit/Fruit.h"

#include <vector>

namespace game {

class TaskManager;

/// An element that is larger than a cell: the beehive and the puzzle. It stands in its top-left cell. The others hold
/// no element but a link to it, through which hits, neighbours and boosters reach it.
class StorageFruit : public Fruit {
public:
    using Fruit::Fruit;
    void dispose() override;

    void addStorageCell(Cell& cell);
    /// A covered cell was hit: queues a removal of the element ahead of all else. The initiator is not passed on.
    void damageCell(const Hit& hit);

protected:
    /// Frees the covered cells. A kind calls it when it dies, before its own removal.
    void removeCells();
    /// None while no level runs.
    static TaskManager* taskManager();

private:
    std::vector<Weak<Cell>> _cells;
};

} // namespace game
