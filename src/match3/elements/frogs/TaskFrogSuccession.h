#pragma once

#include "match3/play/Task.h"

namespace game {

class Fruit;

/// The player has gone on after a frog's escape from this column. If too few frogs are left for a goal, another piece
/// turns into one, as soon as the offer and its dark sheet are gone and the player can see it.
class TaskFrogSuccession : public Task {
public:
    explicit TaskFrogSuccession(int column) : _column(column) {}

    void start() override;

private:
    static bool areFrogsMissing();
    Fruit* successor() const;

    int _column;
};

} // namespace game
