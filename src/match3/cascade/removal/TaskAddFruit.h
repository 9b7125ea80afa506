#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

class Fruit;

/// Puts a new element on a cell, or on the first free one of a reserve. With no cell free the element is dropped.
class TaskAddFruit : public Task {
public:
    TaskAddFruit(Ref<Fruit> fruit, Slot slot, std::vector<Slot> reserve = {});

    void start() override;
    void destroy() override;

protected:
    virtual void onPlaced(Fruit& /*fruit*/) {}

private:
    bool tryPlace(Slot slot);

    Ref<Fruit> _fruit; ///< until it is placed
    std::vector<Slot> _candidates;
};

/// The same, at a given depth of the element layer; 0 is beneath all others.
class TaskAddFruitAt : public TaskAddFruit {
public:
    TaskAddFruitAt(int depth, Ref<Fruit> fruit, Slot slot, std::vector<Slot> reserve = {});

private:
    void onPlaced(Fruit& fruit) override;

    int _depth;
};

} // namespace game
