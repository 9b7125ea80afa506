#include "match3/search/FallPlanner.h"

#include "match3/board/fruit/FruitFactory.h"

namespace game {

std::vector<FruitFallStep> FallPlanner::planStep() {
    _arrived = {};
    size_t known = 0;
    do {
        known = _moves.size();
        verticalFall();
        checkSpawns();
        addNewFruits();
        diagonalFall();
    } while (_moves.size() > known);
    return std::exchange(_moves, {});
}

void FallPlanner::verticalFall() {
    for (int index = FIELD_MAX_CELLS - 1; index >= 0; --index) {
        const Slot slot = Slot::fromIndex(index);
        const Slot landing = isFruitReadyForFalling(slot) ? _field.canVerticalFall(slot) : Slot();
        if (!landing || _field.isCloseDoorsArea(landing))
            continue;
        const Spawn* generator = generatorAt(landing);
        // A rune that was swapped up out of its generator's cell has to come down again.
        if (generator && generator->isRune() && !_field.getFruitAt(slot)->isRune())
            tryAddFruit(landing, generator, true);
        else
            move(slot, landing);
    }
}

void FallPlanner::checkSpawns() {
    for (Slot slot : ALL_SLOTS)
        if (_field.isEmptyCell(slot) && generatorAt(slot))
            tryAddFruit(slot);
}

void FallPlanner::addNewFruits() {
    for (int x = 0; x < FIELD_MAX_SIZE; ++x)
        for (int y = 0; y < FIELD_MAX_SIZE; ++y)
            if (tryToAddNewFruits(Slot(x, y)))
                break;
}

void FallPlanner::diagonalFall() {
    for (int x = 0; x < FIELD_MAX_SIZE; ++x)
        if (slideInColumn(x))
            return;
}

bool FallPlanner::isFruitReadyForFalling(Slot slot) const {
    const Fruit* fruit = _field.getFruitAt(slot);
    return fruit && !_arrived[slot] && fruit->canFall() && !_field.isCloseDoorsArea(slot);
}

bool FallPlanner::isCellFreeForFalling(Slot slot) const {
    return _field.isEmptyCell(slot) && !_field.isWhiteCell(slot) && !_field.isBlockedCell(slot) &&
           !_field.isCloseDoorsArea(slot);
}

bool FallPlanner::isCellBlockingVerticalFalling(Slot slot) const {
    const Cell* cell = _field.getCellAt(slot);
    const Fruit* fruit = _field.getFruitAt(slot);
    if (!cell)
        return false;
    const bool holdsOn = cell->isCovered() || cell->isCloseDoor(NEAR_BOTTOM) || cell->isCantDropDown();
    return cell->isStorage() || (holdsOn && cell->isBlocked()) || (fruit && !fruit->canFall());
}

/// Whether a closed line lies across the column at this slot or above it.
bool FallPlanner::isCloseDoorInRow(Slot slot) const {
    for (; slot && _field.hasDoors(); slot = slot + NEAR_TOP)
        if (const Cell* cell = _field.getCellAt(slot))
            if (cell->isCloseDoor(NEAR_BOTTOM) || cell->isCloseDoor(NEAR_TOP))
                return true;
    return false;
}

/// What keeps pieces from falling straight to the slot; none when one will, or when the way up is free.
Slot FallPlanner::getCellPosBlockerByTop(Slot slot) const {
    for (; slot; slot = slot + NEAR_TOP) {
        if (isCellBlockingVerticalFalling(slot))
            return slot;
        if (isCloseDoorInRow(slot) && (_field.isWhiteCell(slot) || !_field.isBlockedCell(slot)))
            return slot;
        if (!_field.isEmptyCell(slot))
            break;
    }
    return {};
}

bool FallPlanner::slideInColumn(int x) {
    // Most columns are full, and below the highest free cell of the others there is little to try.
    int highestFree = 1;
    while (highestFree < FIELD_MAX_SIZE && !isCellFreeForFalling(Slot(x, highestFree)))
        ++highestFree;
    for (int y = FIELD_MAX_SIZE - 1; y >= highestFree; --y) {
        const Slot blocker = getCellPosBlockerByTop(Slot(x, y));
        for (int row = y; blocker && row >= blocker.y(); --row)
            if (isCellFreeForFalling(Slot(x, row)) && tryDiagonalFallToCell(Slot(x, row)))
                return true;
    }
    return false;
}

bool FallPlanner::tryDiagonalFallToCell(Slot target) {
    for (Direction way : {NEAR_LEFT_TOP, NEAR_RIGHT_TOP}) {
        const Slot source = target + way;
        const Cell* cell = _field.getCellAt(source);
        if (cell && cell->canFall() && isFruitReadyForFalling(source) &&
            _field.canDiagFallThroughDoor(source, target)) {
            move(source, target);
            return true;
        }
    }
    return false;
}

void FallPlanner::move(Slot from, Slot to) {
    Fruit* fruit = _field.getFruitAt(from);
    if (!_field.forceMove(from, to))
        return;
    _moves.push_back({fruit, from.point(), to.point()});
    _arrived.set(to, fruit);
}

const Spawn* FallPlanner::generatorAt(Slot slot) const {
    const Cell* cell = _field.getCellAt(slot);
    return cell && cell->spawn() && cell->spawn()->isGenerator() ? cell->spawn() : nullptr;
}

/// The highest generator at or above the slot feeds it; without one, the top of the column does.
bool FallPlanner::tryToAddNewFruits(Slot slot) {
    if (!_field.isEmptyCell(slot) || _field.isNoneCell(slot) || _field.isWhiteCell(slot))
        return false;
    Slot source;
    for (Slot above = slot; above; above = above + NEAR_TOP)
        if (generatorAt(above))
            source = above;
    if (!isOpenFromAbove(slot, source ? source.y() : -1))
        return false;
    if (!source)
        return tryAddFruit(slot);
    if (!_field.isEmptyCell(source) && !_field.isCloudCell(source))
        return false;
    const Spawn* generator = generatorAt(source);
    return tryAddFruit(slot, generator, generator->isRune()) || tryAddFruit(slot);
}

bool FallPlanner::isOpenFromAbove(Slot slot, int spawnRow) const {
    for (Slot above = slot; above; above = above + NEAR_TOP) {
        const Cell* cell = _field.getCellAt(above);
        const int row = above.y();
        const bool inTheWay = row > spawnRow && row < slot.y() && _field.isBlockedCell(above);
        const bool trayOverSpawn = cell && cell->isCantDropDown() && row > 0 && spawnRow == slot.y();
        if (inTheWay || trayOverSpawn || (cell && cell->isStorage()) ||
            _field.isCloseDoor(above, {NEAR_TOP, NEAR_BOTTOM}))
            return false;
    }
    return true;
}

bool FallPlanner::tryAddFruit(Slot slot, const Spawn* spawn, bool runeOnly) {
    const Cell& cell = *_field.getCellAt(slot);
    if (!cell.canContainFruit() || cell.isStorage() || isCloudCode(cell.cellType()) || _field.isCloseDoorsArea(slot))
        return false;
    const Ref<Fruit> fruit = getRandomFruit(slot, spawn ? spawn : cell.spawn());
    if (!fruit)
        return false;
    if ((runeOnly && !fruit->isRune()) || !_field.addStampFruit(fruit, slot)) {
        fruit->dispose();
        return false;
    }
    const GridPoint from = slot.point() + NEAR_TOP;
    fruit->setPosition(from.corner());
    fruit->setVisible(false);
    _moves.push_back({fruit, from, slot.point(), true});
    _arrived.set(slot, fruit);
    return true;
}

/// Draws again while the piece would make a three with two that arrived in this very step.
Ref<Fruit> FallPlanner::getRandomFruit(Slot slot, const Spawn* spawn) const {
    for (int draw = 1;; ++draw) {
        Ref<Fruit> fruit = spawn ? spawn->getElement(_field, false, slot) : nullptr;
        if (fruit && draw == 1 && (fruit->isRune() || fruit->isStamp() || isTypeChest(fruit->id())))
            return fruit;
        if (!fruit)
            fruit = FruitFactory::randomFruit(_field);
        if (!fruit || draw == MAX_DRAWS || !(completesRow(*fruit, slot) || completesColumn(*fruit, slot)))
            return fruit;
        fruit->dispose();
        spawn = _field.getCellAt(slot)->spawn();
    }
}

/// Only the last two moves are looked at.
bool FallPlanner::completesRow(const Fruit& fruit, Slot slot) const {
    const auto continuesRow = [&](int back) {
        const FruitFallStep& earlier = _moves[_moves.size() - back];
        return earlier.to == slot.point() + NEAR_LEFT * back && earlier.fruit->isFruit() &&
               earlier.fruit->color() == fruit.color();
    };
    return _moves.size() >= 2 && fruit.isFruit() && continuesRow(1) && continuesRow(2);
}

bool FallPlanner::completesColumn(const Fruit& fruit, Slot slot) const {
    for (int others = 0; others < 2; ++others) {
        do
            slot = slot + NEAR_BOTTOM;
        while (!_field.isEmptyCell(slot) && _field.getFruitAt(slot)->id() == CLOUD);
        if (!_arrived[slot] || _arrived[slot]->color() != fruit.color())
            return false;
    }
    return true;
}

} // namespace game
