#pragma once

#include "match3/play/Task.h"

namespace game {

class Fruit;

/// Two supers swapped with each other clear the board together. It uses no move.
class TaskActivatePair : public Task {
public:
    TaskActivatePair(Fruit* first, Fruit* second) : _first(first), _second(second) {}

    void start() override;

private:
    Fruit* _first; ///< where the gesture began
    Fruit* _second;
};

} // namespace game
