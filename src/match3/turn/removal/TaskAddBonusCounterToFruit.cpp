#include "match3/turn/removal/TaskAddBonusCounterToFruit.h"

#include "match3/elements/Fruit.h"

namespace game {

TaskAddBonusCounterToFruit::TaskAddBonusCounterToFruit(Fruit* fruit, int counters)
    : _fruit(fruit), _counters(counters) {}

void TaskAddBonusCounterToFruit::start() {
    Task::start();
    if (_fruit && _fruit->slot())
        _fruit->addBonusCounter(_counters);
    finish();
}

} // namespace game
