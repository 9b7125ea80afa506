#include "state/ServerClock.h"

#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

constexpr const char* DIFF = "diff"; ///< server seconds minus device seconds
constexpr int LONGEST_WAY = 15;      ///< seconds that a reply may take

/// Of this run.
struct Shown {
    int latest = 0;         ///< time of this clock, since a server last told it
    bool isCertain = false; ///< a server has told it
};

} // namespace

int ServerClock::getUnixTime() {
    const Value offset = CachedSharedManager::getSetting(SharedManager::TIME_DIFF, DIFF);
    const int now = toInt32(getLocalUnixTime() + (offset.isNumber() ? offset.toNumber() : 0));
    runState<Shown>().latest = std::max(runState<Shown>().latest, now);
    return now;
}

int ServerClock::getLocalUnixTime() {
    return toInt32(wallMs() / 1000);
}

int ServerClock::countedUntil(int last) {
    getUnixTime(); // is the latest, unless the device's clock has gone back
    const Shown& shown = runState<Shown>();
    return shown.isCertain ? shown.latest : std::max(last, shown.latest);
}

bool ServerClock::isRecent(int askedAt) {
    return getLocalUnixTime() - askedAt <= LONGEST_WAY;
}

void ServerClock::setUnixTime(double serverSeconds) {
    if (!std::isfinite(serverSeconds))
        return;
    // A reply is as old as its way was long. Were the clock turned back by that, what has just happened would lie in
    // the future: a lost life, and with it all others, would come back at once.
    const double ahead = getUnixTime() - serverSeconds;
    if (ahead < 0 || ahead > LONGEST_WAY)
        CachedSharedManager::setSetting(SharedManager::TIME_DIFF, DIFF, serverSeconds - getLocalUnixTime());
    runState<Shown>() = {.latest = getUnixTime(), .isCertain = true};
}

} // namespace game
