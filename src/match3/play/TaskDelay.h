#pragma once

#include "match3/play/Task.h"

namespace game {

/// Holds the turn for some milliseconds. Its time runs on while the manager is paused.
class TaskDelay : public Task {
public:
    explicit TaskDelay(double delayMs) : _delayMs(delayMs) {}

    void start() override;
    /// Ends the pause now; one that has not begun yet ends as soon as it does.
    void terminate();

    double delayMs() const { return _delayMs; }

private:
    double _delayMs;
    int _timer = 0;
    bool _terminated = false;
};

} // namespace game
