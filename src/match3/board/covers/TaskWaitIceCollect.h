#pragma once

#include "match3/play/Task.h"

namespace game {

/// Holds the turn cycle near the end of a level until the flower of a collected ice has reached the goal, so that the
/// level's checks see its count. The ice finishes it, perhaps before it has started.
class TaskWaitIceCollect : public Task {
public:
    void start() override;
    void finish() override;

private:
    bool _finished = false;
};

} // namespace game
