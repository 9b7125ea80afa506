#include "core/time/FPSCounter.h"

#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"

namespace game {
namespace {

constexpr int SECOND_MS = 1000;
constexpr int SAMPLED_SECONDS = 30;

struct Average {
    uint32_t fps = 0;
};

} // namespace

uint32_t FPSCounter::fps() {
    return runState<Average>().fps;
}

FPSCounter::FPSCounter() : _sampler(make<Timer>(SECOND_MS, SAMPLED_SECONDS)), _measuredAtMs(nowMs()) {}

void FPSCounter::start() {
    on(FRAME, this, &FPSCounter::tick);
    _sampler->on(Timer::TIMER, this, &FPSCounter::sample);
    _sampler->start();
    tick();
    sample();
}

void FPSCounter::tick() {
    ++_frames;
    const int64_t elapsedMs = nowMs() - _measuredAtMs;
    if (elapsedMs < SECOND_MS)
        return;
    _rate = toUint32(_frames / static_cast<double>(elapsedMs) * SECOND_MS);
    _frames = 0;
    _measuredAtMs += elapsedMs;
}

void FPSCounter::sample() {
    ++_samples;
    _sum += _rate;
    runState<Average>().fps = _sum / _samples;
    if (_sum > MAX_VALUE)
        _sum = _samples = 0;
}

} // namespace game
