#pragma once

#include "match3/play/Task.h"
#include "match3/specials/supers/SwapSuperSuperAnimation.h"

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
