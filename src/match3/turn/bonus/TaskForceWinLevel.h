#pragma once

#include "match3/play/Task.h"

namespace game {

/// The last task of a won level. It never finishes: recording the win ends the scheduler.
class TaskForceWinLevel : public Task {
public:
    explicit TaskForceWinLevel(double delayMs = 0) : _delayMs(delayMs) {}

    void start() override;

private:
    double _delayMs;
};

} // namespace game
