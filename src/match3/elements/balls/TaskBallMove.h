#pragma once

#include "match3/play/Task.h"

namespace game {

/// Lets every ball roll as far as it can, and holds the turn until the last one has stopped.
class TaskBallMove : public Task {
public:
    void start() override;
};

} // namespace game
