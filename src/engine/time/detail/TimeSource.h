#pragma once

#include <chrono>

namespace eng {

/// Two times that are nearer than this many milliseconds are one instant: sums of frame lengths are not exact.
inline constexpr double INSTANT_MS = 1e-4;

/// The one clock of a run, real or simulated. Times are milliseconds since the run began, with their fractions.
class TimeSource {
public:
    TimeSource();

    double now() const { return _simulated ? _simulatedMs : realNow(); }
    /// The due time of a delay that starts now. 0, negative and NaN give the present.
    double after(double delayMs) const;
    /// Simulated time only; it never goes back.
    void moveTo(double timeMs);

    // The calendar.
    double wallMs() const;
    /// UTC minus local time at that moment.
    int zoneOffsetMin(double wallMs) const;
    void setWallClock(double wallMs, int zoneOffsetMin);

private:
    double realNow() const;

    bool _simulated;
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
    double _simulatedMs = 0;
    double _simulatedWallAtStart;
    int _simulatedZoneOffsetMin = 0;
};

} // namespace eng
