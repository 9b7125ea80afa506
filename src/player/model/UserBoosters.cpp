#include "player/model/UserBoosters.h"

#include "core/log/Log.h"
#include "engine/base/RunState.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/OwnedBoosters.h"

#include <algorithm>
#include <set>

namespace game {
namespace {

struct VirtualBoosters {
    std::set<int> ids;
};

OwnedBoosters& ownedBoosters() {
    return runState<OwnedBoosters>();
}

bool hasForThisLevel(int id) {
    return UserBoosters::hasBooster(id) || runState<VirtualBoosters>().ids.contains(id);
}

} // namespace

Dispatcher& UserBoosters::inst() {
    return ownedBoosters();
}

UserBooster* UserBoosters::getBooster(int id) {
    return ownedBoosters().find(UserBooster::unpackedId(id));
}

int UserBoosters::getCountById(int id) {
    const UserBooster* record = getBooster(id);
    return record ? record->count() : 0;
}

UserBooster* UserBoosters::getVIP() {
    for (const Ref<UserBooster>& record : ownedBoosters().records())
        if (UserBooster::isVip(record->id()) && record->count() > 0)
            return record;
    return nullptr;
}

int UserBoosters::getCurrentBoostToBossDamage() {
    if (hasForThisLevel(ShopListItems::BOSS_MAX_DAMAGE))
        return 3;
    if (hasForThisLevel(ShopListItems::BOSS_MIDDLE_DAMAGE))
        return 2;
    return hasForThisLevel(ShopListItems::BOSS_MIN_DAMAGE) || getVIP() ? 1 : 0;
}

void UserBoosters::addToBooster(int id, int count, int expiresSec, bool isAddTime) {
    ownedBoosters().add(UserBooster::unpackedId(id), count, expiresSec, isAddTime);
}

void UserBoosters::addToVirtualBooster(int id) {
    runState<VirtualBoosters>().ids.insert(id);
}

void UserBoosters::clearVirtualBooster() {
    runState<VirtualBoosters>().ids.clear();
}

void UserBoosters::clearBoosters() {
    ownedBoosters().emptyAll();
}

void UserBoosters::updateFromArray(const Value& entries, bool replace) {
    if (entries.isNone()) {
        Log::i("[UserBoosters]", "Update By Empty Array");
        clearBoosters();
        return;
    }
    if (!entries.isList()) {
        Log::w("[UserBoosters]", "The boosters are no list and are ignored:", entries);
        return;
    }
    if (replace)
        ownedBoosters().forgetAll();
    ownedBoosters().merge(entries);
}

Value UserBoosters::toArray() {
    return ownedBoosters().toArray();
}

bool UserBoosters::needUpdate() {
    return ownedBoosters().needUpdate();
}

} // namespace game
