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

struct Correction {
    bool wasAhead = false;
};

} // namespace

int ServerClock::getUnixTime() {
    const Value offset = CachedSharedManager::getSetting(SharedManager::TIME_DIFF, DIFF);
    return toInt32(getLocalUnixTime() + (offset.isNumber() ? offset.toNumber() : 0));
}

int ServerClock::getLocalUnixTime() {
    return toInt32(wallMs() / 1000);
}

int ServerClock::countedUntil(int last) {
    const int now = getUnixTime();
    return runState<Correction>().wasAhead ? now : std::max(last, now);
}

bool ServerClock::isRecent(int askedAt) {
    return getLocalUnixTime() - askedAt <= LONGEST_WAY;
}

void ServerClock::setUnixTime(double serverSeconds) {
    // A reply is as old as its way was long. Were the clock turned back by that, what has just happened would lie in
    // the future: a lost life, and with it all others, would come back at once.
    const double ahead = getUnixTime() - serverSeconds;
    if (!std::isfinite(serverSeconds) || (ahead >= 0 && ahead <= LONGEST_WAY))
        return;
    CachedSharedManager::setSetting(SharedManager::TIME_DIFF, DIFF, serverSeconds - getLocalUnixTime());
    runState<Correction>().wasAhead |= ahead > 0;
}

} // namespace game
