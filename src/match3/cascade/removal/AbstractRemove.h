#pragma once

#include "match3/play/Task.h"
#include "rules/Shape.h"

namespace game {

class Fruit;

/// The base of the tasks that take elements off the board.
class AbstractRemove : public Task {
protected:
    /// Sends a dead element away: its seconds to the clock, itself to its goal or to the boss, or just off the board.
    void flyOut(Fruit* fruit, Shape shape, int boosterId = -1);
};

} // namespace game
