#pragma once

#include <cstdint>
#include <functional>

namespace eng {

class Object;

/// Whole milliseconds since the run began. It never goes back.
std::int64_t nowMs();
/// Milliseconds since 1970, UTC. In simulated time it moves with `nowMs()`, from a fixed day.
double wallMs();
/// Simulated time only: sets the calendar, and the zone that is otherwise UTC.
void setWallClock(double wallMs, int zoneOffsetMin = 0);

struct LocalTime {
    int year = 1970;
    int month = 1; ///< 1 to 12
    int day = 1;   ///< 1 to 31
    int hour = 0;
    int minute = 0;
    int second = 0;
    int ms = 0;
    int weekday = 4; ///< 0 is Sunday
};

LocalTime localTime(double wallMs);
/// UTC minus local time: negative east of Greenwich.
int zoneOffsetMin();

/// One call after `ms`; 0 or less means the next turn. It comes while the engine is stopped, too. Returns an id >= 1.
int after(double ms, std::function<void()> callback, Object* owner = nullptr);
/// Harmless for 0, for a used id, and inside the call itself.
void cancel(int id);
bool pending(int id);

} // namespace eng
