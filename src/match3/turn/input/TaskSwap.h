#pragma once

#include "match3/play/Task.h"

namespace game {

class Fruit;

/// A swap that makes a match: it uses a move, and the obstacles will take their turn.
class TaskSwap : public Task {
public:
    TaskSwap(Fruit* first, Fruit* second) : _first(first), _second(second) {}

    void start() override;

private:
    Fruit* _first; ///< where the gesture began
    Fruit* _second;
};

} // namespace game
