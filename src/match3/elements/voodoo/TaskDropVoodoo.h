#pragma once

#include "match3/play/Task.h"

#include <vector>

namespace game {

class Cell;
class Voodoo;

/// Every few moves, and after each while there is no doll, puts a doll on each of the level's doll cells, in place of
/// the piece there: a new one while the level allows more, otherwise one that hides elsewhere on the board.
class TaskDropVoodoo : public TaskPermanent {
public:
    TaskDropVoodoo();
    ~TaskDropVoodoo() override;

    void start() override;
    void destroy() override;

private:
    struct Arrival {
        Ref<Voodoo> doll;
        Cell* cell;
        bool isNew;
    };

    void drop();
    void hide(Voodoo& doll);
    /// Counts one awaited thing as done; after the last the dolls are placed.
    void onReady();
    void place(const Arrival& arrival);

    int _steps = 0;   ///< moves since the last drop
    int _counter = 0; ///< the dolls that are still hiding, and the choice itself
    std::vector<Arrival> _arrivals;
};

} // namespace game
