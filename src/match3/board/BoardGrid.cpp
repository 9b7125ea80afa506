/*
 * Holds two slot maps of plain pointers, one for cells and one for elements, while a separate list
 * of references keeps the objects alive. Each object also remembers its own slot, so map and
 * object must change together. Taking something off the board only breaks that link; disposal
 * waits for the end of the level. The queries scan the maps and skip empty slots.
 */
#include "match3/board/BoardGrid.h"

#include "core/log/Log.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/board/fruit/StorageFruit.h"

#include <span>

namespace game {
namespace {

template <class T, class Test>
std::vector<T*> select(const SlotMap<T*>& slots, Test test) {
    std::vector<T*> chosen;
    for (T* item : slots)
        if (item && test(*item))
            chosen.push_back(item);
    return chosen;
}

// An empty list gives no picks; otherwise there are exactly `count`, even when fewer items exist.
// The random value must stay below 1 to be a valid index: 0.5 with five items gives index 2.
template <class T>
std::vector<T*> pickAtRandom(const std::vector<T*>& items, int count) {
    std::vector<T*> picks;
    while (!items.empty() && std::ssize(picks) < count)
        picks.push_back(items[static_cast<size_t>(effectRandom() * static_cast<double>(items.size()))]);
    return picks;
}

// Takes a leading part of `NEAR`, so the straight ways must come first in it.
std::span<const Direction> directions(bool orthogonalOnly) {
    return std::span(NEAR).first(orthogonalOnly ? NEAR_ORTHOGONAL.size() : NEAR.size());
}

} // namespace

BoardGrid::BoardGrid() = default;

BoardGrid::~BoardGrid() = default;

Slot BoardGrid::localCoordsToXY(Point point) const {
    const int x = toInt32(point.x), y = toInt32(point.y);
    // Negative values are refused before the division, which rounds toward zero and would put −1
    // into column 0.
    const Slot slot = x < 0 || y < 0 ? Slot() : Slot(x / CELL_WIDTH, y / CELL_WIDTH);
    return _cells[slot] ? slot : Slot();
}

Fruit* BoardGrid::getOccupant(Slot slot) const {
    // An element standing in the slot wins over a large one covering the cell. In a hole the
    // result is the null read from the map.
    return _fruits[slot] || !_cells[slot] ? _fruits[slot] : _cells[slot]->storageFruit();
}

std::vector<Fruit*> BoardGrid::getNearElements(Slot slot, bool orthogonalOnly) const {
    std::vector<Fruit*> elements;
    elements.reserve(NEAR.size());
    for (Direction way : directions(orthogonalOnly))
        if (Fruit* element = getOccupant(slot + way))
            elements.push_back(element);
    return elements;
}

std::vector<Cell*> BoardGrid::getNearCells(Slot slot, bool orthogonalOnly) const {
    std::vector<Cell*> cells;
    for (Direction way : directions(orthogonalOnly))
        if (Cell* cell = _cells[slot + way]; cell && !cell->isWhiteCell())
            cells.push_back(cell);
    return cells;
}

std::vector<Cell*> BoardGrid::getAllCells() const {
    return select(_cells, [](Cell&) { return true; });
}

std::vector<Cell*> BoardGrid::getRowCells(int y) const {
    return select(_cells, [y](Cell& cell) { return cell.slot().y() == y; });
}

std::vector<Cell*> BoardGrid::getCellsByType(int kind) const {
    return select(_cells, [kind](Cell& cell) { return cell.cellType() == kind; });
}

std::vector<Cell*> BoardGrid::getCellsBySpawnType(int spawnId) const {
    return select(_cells, [spawnId](Cell& cell) {
        // For dolls, a cell whose own spawn is something else still counts when it carries the
        // mark.
        return cell.spawnId() == spawnId || (spawnId == SPAWN_VOODOO && cell.isVoodooSpawn());
    });
}

std::vector<CellFogEffect*> BoardGrid::getFogEffects() const {
    std::vector<CellFogEffect*> fogs;
    for (const Cell* cell : _cells)
        if (cell && cell->fogEffect())
            fogs.push_back(cell->fogEffect());
    return fogs;
}

Slot BoardGrid::getFogCellIndex(const CellFogEffect* fog) const {
    // Without the test of `fog`, a null argument would match the first cell that has no fog.
    for (const Cell* cell : _cells)
        if (cell && fog && cell->fogEffect() == fog)
            return cell->slot();
    return {};
}

std::vector<Fruit*> BoardGrid::getAllFruits() const {
    std::vector<Fruit*> fruits(_fruits.begin(), _fruits.end());
    std::erase(fruits, nullptr);
    return fruits;
}

std::vector<Fruit*> BoardGrid::getFruitsByType(int type) const {
    return select(_fruits, [type](Fruit& fruit) { return fruit.fruitType() == type; });
}

std::vector<Fruit*> BoardGrid::getFruitsByRank(int rank) const {
    return select(_fruits, [rank](Fruit& fruit) { return fruit.rank() == rank; });
}

std::vector<Fruit*> BoardGrid::getFruitsByColor(int color) const {
    return select(_fruits, [color](Fruit& fruit) { return fruit.isFruit() && fruit.color() == color; });
}

std::vector<Fruit*> BoardGrid::getAllRunes(std::optional<int> type) const {
    return select(_fruits, [type](Fruit& fruit) { return fruit.isRune() && (!type || fruit.id() == *type); });
}

std::vector<Fruit*> BoardGrid::getAllWithActivationFruits() const {
    return select(_fruits, [](Fruit& fruit) { return fruit.hasActivation(); });
}

bool BoardGrid::hasWitchGunVsFogs() const {
    return countFruits([](Fruit& fruit) { return fruit.hasBullet(FOG); }) > 0;
}

std::vector<Fruit*> BoardGrid::getSomeRandomFruits(int count) const {
    return pickAtRandom(getAllFruits(), count);
}

std::vector<CellIceEffect*> BoardGrid::getRandomIceEffects(int count) const {
    std::vector<CellIceEffect*> idle;
    // Filtered before the draw, so a busy effect does not use up one of the picks.
    for (const Cell* cell : _cells)
        if (cell && cell->iceEffect() && cell->iceEffect()->isIdle())
            idle.push_back(cell->iceEffect());
    return pickAtRandom(idle, count);
}

void BoardGrid::swap(Slot a, Slot b, bool reposition) {
    if (!a || !b)
        return;
    // Both are read before either slot is written. When one is null, the other simply moves and
    // leaves its old slot empty.
    Fruit* first = _fruits[a];
    Fruit* second = _fruits[b];
    setFruit(a, second);
    setFruit(b, first);
    if (reposition) {
        updateFruitPos(first);
        updateFruitPos(second);
    }
}

bool BoardGrid::forceMove(Slot from, Slot to) {
    if (!_fruits[from] || !_cells[to] || _fruits[to]) {
        Log::e("попытка двинуть ", from.index(), " в ", to.index());
        return false;
    }
    // Since the target is empty, the swap is a plain move. The picture stays where it was and has
    // to be moved separately.
    swap(from, to, false);
    return true;
}

void BoardGrid::forceReplaceFruits(const Layout& layout) {
    // All old slots are forgotten first, so an element missing from the layout ends without one.
    // Done after the loop below, this would wipe slots just assigned.
    for (Fruit* fruit : _fruits)
        if (fruit)
            fruit->_slot = {};
    for (Slot slot : ALL_SLOTS)
        setFruit(slot, layout[slot]);
}

void BoardGrid::updateFruitPos(Fruit* fruit) {
    if (fruit && fruit->slot())
        fruit->setPosition(fruit->slot().corner());
}

void BoardGrid::updateFruitPositions() {
    for (Fruit* fruit : _fruits)
        updateFruitPos(fruit);
}

void BoardGrid::putCell(Cell& cell, Slot slot) {
    // Also runs for a cell that is not on the board, so writing to an empty slot of the map has to
    // be harmless.
    takeCell(cell);
    if (Cell* replaced = _cells[slot])
        takeCell(*replaced);
    // A cell may be taken off and put back, and must not enter the list twice. A replaced cell
    // stays in the list too.
    if (std::find(_kept.begin(), _kept.end(), &cell) == _kept.end())
        keep(cell);
    _cells.set(slot, &cell);
    cell._slot = slot;
}

void BoardGrid::takeCell(Cell& cell) {
    // Reads the old slot and clears it in one step, so cell and map are unlinked together.
    _cells.set(std::exchange(cell._slot, {}), nullptr);
}

void BoardGrid::putFruit(Fruit& fruit, Slot slot) {
    // The flag does for elements what the search of the list does for cells: only the first
    // placement adds a reference.
    if (!std::exchange(fruit._ownedByBoard, true))
        keep(fruit);
    // The old slot is cleared before the new one is set. In reverse order, putting an element on
    // the slot it already holds would remove it from the map.
    _fruits.set(fruit._slot, nullptr);
    setFruit(slot, &fruit);
    fruit.setInPlay(true);
}

void BoardGrid::takeFruit(Fruit& fruit) {
    _fruits.set(std::exchange(fruit._slot, {}), nullptr);
    fruit.setInPlay(false);
}

// Sets both sides of the link, but leaves the map entry of the element's former slot alone;
// callers must clear or overwrite that themselves.
void BoardGrid::setFruit(Slot slot, Fruit* fruit) {
    _fruits.set(slot, fruit);
    if (fruit)
        fruit->_slot = slot;
}

void BoardGrid::keep(DisplayObject& object) {
    _kept.push_back(&object);
}

void BoardGrid::disposeContents() {
    forceReplaceFruits({});
    for (Cell* cell : _cells)
        if (cell)
            takeCell(*cell);
    // The list is moved out first, so anything kept during a disposal cannot disturb the loop. The
    // moved list holds its references until the loop ends.
    for (const Ref<DisplayObject>& object : std::exchange(_kept, {})) {
        if (object->disposed())
            continue;
        // Tweens go before the object, so none is left running on a disposed one.
        scheduler().removeTweens(object);
        object->dispose();
    }
}

} // namespace game
