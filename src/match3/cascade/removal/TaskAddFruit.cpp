/*
 * Puts a carried element on the first cell of an ordered list that can take it, all within the
 * start of the task, and then finishes. A successful placement hands the element over to the
 * board, so destroy discards only an element that found no cell.
 */
#include "match3/cascade/removal/TaskAddFruit.h"

#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "match3/board/FruitField.h"

#include <algorithm>

namespace game {

TaskAddFruit::TaskAddFruit(Ref<Fruit> fruit, Slot slot, std::vector<Slot> reserve)
    : _fruit(std::move(fruit)), _candidates(std::move(reserve)) {
    // The preferred slot goes in front of the reserve. The list therefore has at least one entry,
    // which the log in start relies on.
    _candidates.insert(_candidates.begin(), slot);
}

void TaskAddFruit::start() {
    Task::start();
    if (std::none_of(_candidates.begin(), _candidates.end(), [this](Slot slot) { return tryPlace(slot); }))
        Log::e(concat("Добавление колбы в занятую ячейку (", _candidates[0].x(), ",", _candidates[0].y(), ")"));
    finish();
}

bool TaskAddFruit::tryPlace(Slot slot) {
    const Cell* cell = field()->getCellAt(slot);
    if (!_fruit || !cell || cell->fruit() || !cell->canContainFruit() || cell->isStorage())
        return false;
    // Emptying the member marks the element as placed and leaves destroy nothing to discard.
    const Ref<Fruit> fruit = std::exchange(_fruit, nullptr);
    field()->addFruit(fruit, slot);
    if (fruit->isSuperFruit())
        fruit->playIdle();
    fruit->playScale();
    onPlaced(*fruit);
    return true;
}

void TaskAddFruit::destroy() {
    discard(_fruit);
}

TaskAddFruitAt::TaskAddFruitAt(int depth, Ref<Fruit> fruit, Slot slot, std::vector<Slot> reserve)
    : TaskAddFruit(std::move(fruit), slot, std::move(reserve)), _depth(depth) {}

void TaskAddFruitAt::onPlaced(Fruit& fruit) {
    fruit.parent()->setIndex(&fruit, _depth);
}

} // namespace game
