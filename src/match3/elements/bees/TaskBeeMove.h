#pragma once

#include "engine/base/Geometry.h"
#include "match3/play/Task.h"

#include <vector>

namespace game {

class Bee;

/// Every bee that can moves onto a random piece beside it, eats it and leaves a honeycomb behind. The board changes at
/// once, bee by bee; then all glide together.
class TaskBeeMove : public Task {
public:
    void start() override;
    /// Has the board reshuffled when the bees have left no move.
    void finish() override;

private:
    struct Flight {
        Bee* bee;
        Point from, to;
    };

    void tryMove(Bee& bee);
    void placeBees(double progress) const;

    std::vector<Flight> _flights;
};

} // namespace game
