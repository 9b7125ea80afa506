#include "state/ServerClock.h"

#include "core/util/Texts.h"
#include "engine/base/RunState.h"
#include "engine/time/Clock.h"
#include "state/CachedSharedManager.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {
namespace {

constexpr const char* DIFF = "diff"; ///< server seconds minus device seconds
constexpr int LONGEST_WAY = 15;      ///< seconds that a reply may take

/// By the last word of an independent server.
struct RunBegan {
    double atMs = -std::numeric_limits<double>::infinity(); ///< since 1970
};

/// The run's own clock cannot be turned, and stands still only while the machine sleeps. So it is at least so late.
double earliestTime() {
    return (runState<RunBegan>().atMs + static_cast<double>(nowMs())) / 1000;
}

/// The server that comes with the game runs on the player's machine and knows the time from the same clock.
bool isServerElsewhere() {
    return !containsText(serverSettings().MOBILE_BACKEND, "127.0.0.1");
}

} // namespace

std::int64_t ServerClock::getUnixTime() {
    const Value offset = CachedSharedManager::getSetting(SharedManager::TIME_DIFF, DIFF);
    const double now = getLocalUnixTime() + (offset.isNumber() ? offset.toNumber() : 0);
    return Value(std::max(now, earliestTime())).toInt64();
}

std::int64_t ServerClock::getLocalUnixTime() {
    return static_cast<std::int64_t>(wallMs() / 1000);
}

bool ServerClock::isCertain() {
    return getUnixTime() - earliestTime() <= LONGEST_WAY;
}

bool ServerClock::isRecent(std::int64_t askedAt) {
    return getLocalUnixTime() - askedAt <= LONGEST_WAY;
}

void ServerClock::setUnixTime(double serverSeconds) {
    if (!std::isfinite(serverSeconds))
        return;
    runState<RunBegan>() = {};
    // A reply is as old as its way was long. Were the clock turned back by that, what has just happened would lie in
    // the future: a lost life, and with it all others, would come back at once.
    const double ahead = getUnixTime() - serverSeconds;
    if (ahead < 0 || ahead > LONGEST_WAY)
        CachedSharedManager::setSetting(SharedManager::TIME_DIFF, DIFF, serverSeconds - getLocalUnixTime());
    if (isServerElsewhere())
        runState<RunBegan>().atMs = getUnixTime() * 1000.0 - static_cast<double>(nowMs());
}

} // namespace game
