#include "player/saves/Lives.h"

#include "core/log/Log.h"
#include "player/User.h"
#include "player/model/UserCraftItems.h"
#include "state/ScreenState.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"

#include <algorithm>

namespace game {
namespace {

constexpr int FALLBACK_MAXIMUM = 3;

} // namespace

int Lives::refillPeriod() {
    return std::max(1, User::DEFAULT_LIFE_REFILL_TIME - UserCraftItems::getBuildingLifeTimeBonus());
}

int Lives::baseMaximum(const char* logChannel) {
    const Value& initialUser = serverSettings().INITIAL_USER;
    if (const int maximum = initialUser["max_life"].toInt(); maximum != 0)
        return maximum;
    Log::w(logChannel, initialUser.isNone() ? "No Initial User Data Found" : "Initial User Max Lives Not Set");
    return FALLBACK_MAXIMUM;
}

bool Lives::isReserved(int life, int maximum) {
    return life == maximum - 1 && screenState().isGame();
}

void Lives::catchUp(Value user, int maximum) {
    const std::int64_t period = refillPeriod();
    const std::int64_t since = user["life_time"].toInt64(), now = ServerClock::getUnixTime();
    const std::int64_t elapsed = since > now ? now : now - since; // a stamp in the future counts as long ago
    const int life = std::max(0, user["life"].toInt());
    const std::int64_t granted = isReserved(life, maximum) ? 0 : elapsed / period;
    if (life + granted >= maximum) {
        fill(user, maximum);
        return;
    }
    user.set("life", life + granted).set("life_time", since + granted * period);
    const std::int64_t timeLeft = period - elapsed % period;
    user.set("my_time", timeLeft).set("life_restored_sec", timeLeft);
}

void Lives::fill(Value user, int maximum) {
    user.set("life", maximum).set("life_time", ServerClock::getUnixTime());
    user.set("my_time", 0).set("life_restored_sec", 0);
}

} // namespace game
