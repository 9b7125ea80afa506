#include "player/model/UserBooster.h"

#include "core/log/Log.h"
#include "player/catalog/ShopListItems.h"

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
    Supply supply = _supply;
    const std::int64_t passed = supply.countDown();
    const bool wasClockBack = std::exchange(_isClockBack, passed < 0);
    if (_isClockBack && !wasClockBack)
        Log::w("Booster", _id, "Passed Time Less Then Zero Possible Time Cheat", passed);
    if (supply.count != _supply.count)
        setSupply(supply);
    else
        _supply = supply;
    return _supply.timeLeftSec;
}

void UserBooster::setSupply(Supply supply) {
    if (supply.count < 0)
        Log::w("Booster", _id, "Set Count Less Than Zero", supply.count);
    if (supply.count <= 0 && supply.timeLeftSec > 0)
        supply.timeLeftSec = supply.boughtSec = 0;
    supply.count = std::max(supply.count, 0);
    const Supply before = std::exchange(_supply, supply);
    if (supply.count == before.count && supply.timeLeftSec == before.timeLeftSec &&
        supply.boughtSec == before.boughtSec) // what has ended may come back
        return;
    _changed = true;
    emit(CHANGE);
}

} // namespace game
