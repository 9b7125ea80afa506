#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <cstdint>

namespace eng {
class Timer;
}

namespace game {

/// Measures the frame rate of the first 30 seconds, for the statistics. It shows nothing, but hears frames only while
/// it is on the stage.
class FPSCounter : public Sprite {
public:
    static constexpr uint32_t MAX_VALUE = 4'294'967'200;

    /// The average of the samples so far; 0 before the first.
    static uint32_t fps();

    FPSCounter();
    void start();
    /// Counts one frame.
    void tick();

private:
    void sample();

    Ref<Timer> _sampler;
    int64_t _measuredAtMs;
    uint32_t _frames = 0; ///< since then
    uint32_t _rate = 0;
    uint32_t _samples = 0;
    uint32_t _sum = 0;
};

} // namespace game
