#include "match3/cascade/removal/TaskAddBonusCounterToFruit.h"

#include "match3/board/fruit/Fruit.h"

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
