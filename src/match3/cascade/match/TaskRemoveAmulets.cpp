#include "match3/cascade/match/TaskRemoveAmulets.h"

#include "match3/board/FruitField.h"

namespace game {

void TaskRemoveAmulets::made() {
    for (const Slot slot : _match.cellsCoordinates)
        if (field()->getCellAt(slot)->chainLife() > 1)
            return;
    field()->getFruitAt(_match.generatedItemPos)->setLevelUp();
}

void TaskRemoveAmulets::reward() {
    if (Fruit* amulet = field()->getFruitAt(_match.generatedItemPos))
        amulet->addGradation();
}

} // namespace game
