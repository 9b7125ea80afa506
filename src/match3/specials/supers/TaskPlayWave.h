#pragma once

#include "match3/animations/supers/SwapSuperSuperAnimation.h"
#include "match3/turn/Task.h"

namespace game {

/// Jolts the elements of the ring that the wave of two swapped supers reaches next.
class TaskPlayWave : public Task {
public:
    explicit TaskPlayWave(WaveRing ring) : _ring(std::move(ring)) {}

    void start() override {
        Task::start();
        SwapSuperSuperAnimation::playWave(_ring);
        finish();
    }

private:
    WaveRing _ring;
};

} // namespace game
