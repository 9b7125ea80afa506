#pragma once

#include "match3/play/Task.h"

namespace game {

class Fruit;

/// A swap that makes no match: there and back, and nothing is used up.
class TaskFakeSwap : public Task {
public:
    TaskFakeSwap(Fruit* first, Fruit* second) : _first(first), _second(second) {}

    void start() override;

private:
    Fruit* _first; ///< where the gesture began
    Fruit* _second;
};

} // namespace game
