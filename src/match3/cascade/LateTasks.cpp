/*
 * Holds two separate pools, supers waiting to go off and parked door tasks, and draws from each at
 * random. Entries are held by reference until they are drawn or destroy() empties both pools. A
 * super is listed once, however often it is hit.
 */
#include "match3/cascade/LateTasks.h"

#include "core/util/Utils.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/Task.h"

#include <algorithm>

namespace game {

void LateTasks::add(Fruit* fruit) {
    if (!isIn(fruit))
        _waiting.push_back(fruit);
}

bool LateTasks::isIn(const Fruit* fruit) const {
    return std::find(_waiting.begin(), _waiting.end(), fruit) != _waiting.end();
}

bool LateTasks::postActivate() {
    // The super leaves the pool before it is activated, and this local reference keeps it alive
    // until the event is sent.
    const Ref<Fruit> fruit = Utils::arrayRandomPop(_waiting).value_or(nullptr);
    if (!fruit)
        return false;
    fruit->activateSuper();
    GameScreenEvent::send(*PlayedLevel::instance()->field()->dispatcher(), GameScreenEvent::ACTIVATE_SUPER,
                          fruit->fruitType());
    return true;
}

void LateTasks::addTask(Ref<Task> closeDoors) {
    _closeDoors.push_back(std::move(closeDoors));
}

Ref<Task> LateTasks::getCloseDoorTask() {
    return Utils::arrayRandomPop(_closeDoors).value_or(nullptr);
}

void LateTasks::destroy() {
    _waiting.clear();
    _closeDoors.clear();
}

} // namespace game
