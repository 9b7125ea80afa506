#include "player/model/Supply.h"

#include "core/log/Log.h"
#include "state/ServerClock.h"

#include <algorithm>
#include <limits>

namespace game {
namespace {

int cappedSum(int owned, int more) {
    return static_cast<int>(std::min<std::int64_t>(std::int64_t{owned} + more, std::numeric_limits<int>::max()));
}

} // namespace

Supply Supply::in(const Value& entry) {
    const int expires = std::max(entry["expires"].orElse(PERMANENT).toInt(), PERMANENT);
    Supply supply{.count = expires == 0 ? 0 : entry["count"].toInt(),
                  .timeLeftSec = expires,
                  .countedUntil = entry["date"].orElse(ServerClock::getUnixTime()).toInt64(),
                  .boughtSec = std::max(entry["bought"].toInt(), expires)};
    if (const std::int64_t passed = supply.countDown(); passed < 0)
        Log::w("[UserBoosters]", "Passed Time Less Than Zero Cheat Possible", passed);
    return supply;
}

void Supply::writeTo(Value entry) const {
    entry.set("count", count).set("expires", timeLeftSec).set("date", countedUntil);
    if (timeLeftSec != PERMANENT)
        entry.set("bought", boughtSec);
}

void Supply::add(int more, int expiresSec, bool isAddTime) {
    countDown();
    if (expiresSec == PERMANENT) {
        // What is given for good after a timed one has ended does not end with it.
        if (timeLeftSec == 0 && more > 0)
            *this = {};
        count = cappedSum(count, more);
        return;
    }
    const bool goesOn = isAddTime && timeLeftSec > 0;
    timeLeftSec = goesOn ? cappedSum(timeLeftSec, expiresSec) : expiresSec;
    boughtSec = goesOn ? cappedSum(boughtSec, expiresSec) : expiresSec;
    countedUntil = std::max(countedUntil, ServerClock::getUnixTime());
    count = 1;
}

std::int64_t Supply::countDown() {
    const std::int64_t now = ServerClock::getUnixTime();
    if (timeLeftSec == PERMANENT) {
        countedUntil = now;
        return 0;
    }
    const std::int64_t passed = now - countedUntil, end = countedUntil + timeLeftSec;
    const bool hadEnded = timeLeftSec == 0;
    if (passed < 0 && !ServerClock::isCertain())
        return hadEnded ? 0 : passed;
    timeLeftSec = static_cast<int>(std::clamp<std::int64_t>(end - now, 0, boughtSec));
    countedUntil = std::min(now, end);
    if (timeLeftSec == 0)
        count = 0;
    else if (hadEnded)
        count = 1;
    return 0;
}

} // namespace game
