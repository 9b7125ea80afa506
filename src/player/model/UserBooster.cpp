#include "player/model/UserBooster.h"

#include "core/log/Log.h"
#include "player/catalog/ShopListItems.h"
#include "state/ServerClock.h"

#include <algorithm>
#include <array>

namespace game {
namespace {

/// What the shop packs 1 to 4 hold.
constexpr std::array BOOSTER_PACKS_IDS = {ShopListItems::BOOSTER_FIREBALL, ShopListItems::BOOSTER_TORNADO,
                                          ShopListItems::BOOSTER_FROSTARROW, ShopListItems::BOOSTER_THUNDER};

} // namespace

bool UserBooster::isVip(int id) {
    return id == ShopListItems::VIP_SUBSCRIPTION_30_DAY || id == ShopListItems::VIP_SUBSCRIPTION_3_DAY ||
           id == ShopListItems::VIP_SUBSCRIPTION_1_DAY;
}

int UserBooster::unpackedId(int id) {
    return id >= 1 && id <= std::ssize(BOOSTER_PACKS_IDS) ? BOOSTER_PACKS_IDS[id - 1] : id;
}

int UserBooster::timeLeftSec() {
    if (_timeLeftSec <= 0)
        return _timeLeftSec;
    const std::int64_t elapsed = std::int64_t{ServerClock::getUnixTime()} - _countedUntil;
    const bool wasClockBack = std::exchange(_isClockBack, elapsed < 0);
    if (_isClockBack && !wasClockBack)
        Log::w("Booster", _id, "Passed Time Less Then Zero Possible Time Cheat", elapsed);
    if (elapsed >= _timeLeftSec) {
        assign(0, 0);
    } else {
        _timeLeftSec -= static_cast<int>(std::max<std::int64_t>(elapsed, 0));
        _countedUntil = ServerClock::countedUntil(_countedUntil);
    }
    return _timeLeftSec;
}

void UserBooster::assign(int count, int timeLeftSec, int date) {
    if (count < 0)
        Log::w("Booster", _id, "Set Count Less Than Zero", count);
    if (timeLeftSec < 0)
        timeLeftSec = PERMANENT;
    if (count <= 0 || timeLeftSec == 0) {
        count = 0;
        timeLeftSec = std::min(timeLeftSec, 0);
    }
    if (count == _count && timeLeftSec == _timeLeftSec)
        return;
    if (timeLeftSec != _timeLeftSec)
        _countedUntil = ServerClock::countedUntil(std::max(_countedUntil, date));
    _count = count;
    _timeLeftSec = timeLeftSec;
    _changed = true;
    emit(CHANGE);
}

} // namespace game
