#include "state/ServerClock.h"

#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

#include <cmath>

namespace game {
namespace {

constexpr const char* DIFF = "diff"; ///< server seconds minus device seconds

} // namespace

int ServerClock::getUnixTime() {
    const Value offset = CachedSharedManager::getSetting(SharedManager::TIME_DIFF, DIFF);
    return toInt32(getLocalUnixTime() + (offset.isNumber() ? offset.toNumber() : 0));
}

int ServerClock::getLocalUnixTime() {
    return toInt32(wallMs() / 1000);
}

void ServerClock::setUnixTime(double serverSeconds) {
    if (std::isfinite(serverSeconds))
        CachedSharedManager::setSetting(SharedManager::TIME_DIFF, DIFF, serverSeconds - getLocalUnixTime());
}

} // namespace game
