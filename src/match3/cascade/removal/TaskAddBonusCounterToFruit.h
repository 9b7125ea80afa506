#pragma once

#include "match3/play/Task.h"

namespace game {

class Fruit;

/// Makes a goal piece next to a match or a booster's hit count for more.
class TaskAddBonusCounterToFruit : public Task {
public:
    explicit TaskAddBonusCounterToFruit(Fruit* fruit, int counters = 1);

    void start() override;

private:
    Ref<Fruit> _fruit;
    int _counters;
};

} // namespace game
