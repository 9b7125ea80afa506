#pragma once

#include "engine/time/Config.h"

#include <functional>

namespace eng {

/// Runs an application and returns its exit code: 1 when there is no display, or another run has its storage. In real
/// time `start` is called in the first turn and the loop goes on to the application's end. In simulated time it is
/// called outside any turn, moves time by `step`, and its return ends the run. A later run begins with nothing left
/// over.
int run(Config config, const std::function<void()>& start);

/// A run that lasts as long as this object: the form of `run` for test fixtures. Only one exists at a time.
class Run {
public:
    explicit Run(Config config);
    Run(const Run&) = delete;
    Run& operator=(const Run&) = delete;
    ~Run();
};

// Moving simulated time. All throw inside a callback, in real time, and on an endless chain of zero delays.
/// Runs everything that is due up to and including the end.
void step(double ms);
void stepFrames(int frames);
/// Asks after each turn; false when the time ran out.
bool stepUntil(const std::function<bool()>& condition, double maxMs);

} // namespace eng
