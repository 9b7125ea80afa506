#include "state/ServerClock.h"

#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {
namespace {

constexpr const char* DIFF = "diff"; ///< server seconds minus device seconds
constexpr int LONGEST_WAY = 15;      ///< seconds that a reply may take

/// A server has turned this clock back, and the device's own has not gone back since.
struct Correction {
    bool wasAhead = false;
    double runStartMs = 0; ///< by the device's clock, as that was at the last look
};

bool wasAhead() {
    Correction& correction = runState<Correction>();
    const double runStartMs = wallMs() - static_cast<double>(nowMs());
    const double turnedBackMs = std::exchange(correction.runStartMs, runStartMs) - runStartMs;
    correction.wasAhead &= turnedBackMs < LONGEST_WAY * 1000;
    return correction.wasAhead;
}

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
    return wasAhead() ? now : std::max(last, now);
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
    runState<Correction>().wasAhead = wasAhead() || ahead > 0;
}

} // namespace game
