#include "engine/time/detail/TimeSource.h"

#include "engine/time/Config.h"

#include <algorithm>
#include <cmath>
#include <ctime>

namespace eng {
namespace {

using Milliseconds = std::chrono::duration<double, std::milli>;

/// 15 January 2024, 12:00 UTC: far from any midnight, so that a test's day does not turn by chance.
constexpr double SIMULATED_WALL_START_MS = 1705320000000;
/// Times lie on this grid of binary fractions, where sums are exact: equal instants compare equal.
constexpr double GRID_STEPS_PER_MS = 1 << 20;

double onGrid(double ms) {
    return std::floor(ms * GRID_STEPS_PER_MS + 0.5) / GRID_STEPS_PER_MS;
}

} // namespace

TimeSource::TimeSource() : _simulated(simulated()), _simulatedWallAtStart(SIMULATED_WALL_START_MS) {}

double TimeSource::after(double delayMs) const {
    return delayMs > 0 ? now() + onGrid(delayMs) : now();
}

void TimeSource::moveTo(double timeMs) {
    _simulatedMs = std::max(_simulatedMs, onGrid(timeMs));
}

double TimeSource::realNow() const {
    return Milliseconds(std::chrono::steady_clock::now() - _start).count();
}

double TimeSource::wallMs() const {
    if (_simulated)
        return _simulatedWallAtStart + std::floor(_simulatedMs + INSTANT_MS);
    return std::floor(Milliseconds(std::chrono::system_clock::now().time_since_epoch()).count());
}

int TimeSource::zoneOffsetMin(double wallMs) const {
    if (_simulated)
        return _simulatedZoneOffsetMin;
    const auto seconds = static_cast<std::time_t>(wallMs / 1000);
    std::tm local{};
    tzset(); // or a player who travels would stay in the zone of the start
    return localtime_r(&seconds, &local) ? static_cast<int>(-local.tm_gmtoff / 60) : 0;
}

void TimeSource::setWallClock(double wallMs, int zoneOffsetMin) {
    _simulatedWallAtStart = wallMs - std::floor(_simulatedMs + INSTANT_MS);
    _simulatedZoneOffsetMin = zoneOffsetMin;
}

} // namespace eng
