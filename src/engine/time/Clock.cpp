/*
 * Gives the current run its clock and its one-shot calls. The time functions hand on to the run's
 * TimeSource. A delayed call lives in the Calls table under its id: after() puts it there, ties it
 * to its owner and sets its alarm. Ringing, the end of the owner and an outside request all take
 * it out through cancel(), so an id is pending just while it is in the table.
 */
#include "engine/time/Clock.h"

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/RunState.h"
#include "engine/base/Tie.h"
#include "engine/time/Alarm.h"
#include "engine/time/detail/TimeSource.h"

#include <climits>
#include <cmath>
#include <ctime>
#include <unordered_map>

namespace eng {
namespace {

/// The range of dates: 100 million days to either side of 1970.
constexpr double MAX_WALL_MS = 8.64e15;

class Call final : public Alarm, public Tie {
public:
    Call(int id, std::function<void()> callback) : _id(id), _callback(std::move(callback)) {}

private:
    void ring() override {
        // The callback moves to the stack because cancel() destroys this object with its fields.
        // As the entry goes first, pending() is already false for this id when the callback
        // begins.
        const std::function<void()> callback = std::move(_callback);
        const Ref<Object> owner = tiedTo();
        cancel(_id); // destroys this
        guarded(callback);
    }
    void ownerGone() override { cancel(_id); }

    int _id;
    std::function<void()> _callback;
};

struct Calls {
    int nextId() {
        // After INT_MAX the ids start again at 1 and pass over those still pending; 0 is never
        // given out.
        do
            lastId = lastId == INT_MAX ? 1 : lastId + 1;
        while (byId.contains(lastId));
        return lastId;
    }

    std::unordered_map<int, Call> byId;
    int lastId = 0;
};

} // namespace

std::int64_t nowMs() {
    // The cast cuts off the fraction, so a time that rounding left a hair below 5 would otherwise
    // give 4.
    return static_cast<std::int64_t>(runState<TimeSource>().now() + INSTANT_MS);
}

double wallMs() {
    return runState<TimeSource>().wallMs();
}

void setWallClock(double wallMs, int zoneOffsetMin) {
    runState<TimeSource>().setWallClock(wallMs, zoneOffsetMin);
}

int zoneOffsetMin() {
    return runState<TimeSource>().zoneOffsetMin(wallMs());
}

LocalTime localTime(double wallMs) {
    // Written as a negation so that NaN is turned away too.
    if (!(std::abs(wallMs) <= MAX_WALL_MS)) {
        logWarning("localTime: no such date");
        return {};
    }
    const double localMs = std::floor(wallMs) - runState<TimeSource>().zoneOffsetMin(wallMs) * 60000.0;
    // Rounds down, not towards zero, for dates before 1970: in UTC, -1 ms gives second -1 and ms
    // 999, just before midnight.
    const double wholeSeconds = std::floor(localMs / 1000);
    const auto seconds = static_cast<std::time_t>(wholeSeconds);
    std::tm parts{};
    gmtime_r(&seconds, &parts);
    return {.year = parts.tm_year + 1900,
            .month = parts.tm_mon + 1,
            .day = parts.tm_mday,
            .hour = parts.tm_hour,
            .minute = parts.tm_min,
            .second = parts.tm_sec,
            .ms = static_cast<int>(localMs - wholeSeconds * 1000),
            .weekday = parts.tm_wday};
}

int after(double ms, std::function<void()> callback, Object* owner) {
    Calls& calls = runState<Calls>();
    const int id = calls.nextId();
    if (!callback) {
        logWarning("after: there is no function to call");
        return id;
    }
    // An unordered_map does not move its entries when it grows, so the pointer that the alarm
    // queue keeps stays good.
    Call& call = calls.byId.try_emplace(id, id, std::move(callback)).first->second;
    call.tieTo(owner);
    call.setAlarm(ms);
    return id;
}

void cancel(int id) {
    // Out of the table first: what the call captured may cancel others as it goes.
    if (Calls* calls = runStateIfMade<Calls>())
        if (auto call = calls->byId.extract(id)) {
            call.mapped().clearAlarm();
            call.mapped().tieTo(nullptr);
        }
}

bool pending(int id) {
    return runState<Calls>().byId.contains(id);
}

} // namespace eng
