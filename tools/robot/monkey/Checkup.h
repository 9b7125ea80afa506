#pragma once

#include "robot/monkey/Paws.h"

namespace game {

/// Leaves the game alone, and then sees whether a sensible player can go on: it takes a touch, the map can be reached
/// and answers, and nothing else is left on the stage. What fails is written into the diary.
class Checkup {
public:
    static constexpr double PATIENCE_MS = 60'000;

    Checkup(Cage& cage, Paws& paws) : _cage(cage), _paws(paws) {}

    /// Under whatever faults there are.
    void run();
    /// Also mends the world, and then demands all that was paid for.
    void runAndCollect();

private:
    void awaitTouch();
    void reachMap();
    void inspectStage();
    void readCounters();
    void probe(const char* what, const std::function<void()>& act);
    void collectDebts();
    template <class... Words>
    void giveUp(const Words&... words);

    Cage& _cage;
    Paws& _paws;
};

} // namespace game
