#include "social/friends/FriendsHelper.h"

#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "social/friends/FriendsLock.h"

#include <algorithm>

namespace game {
namespace {

SocApiUser* appFriend(const Value& id, const char* setter) {
    const auto& friends = FriendsManager::instance().appFriendsHash();
    const auto found = friends.find(id.toText());
    if (found != friends.end())
        return found->second.get();
    Log::w(concat("[FriendsHelper]::", setter), "No App Friend With ID", id.toText());
    return nullptr;
}

} // namespace

FriendsManager::List FriendsHelper::getNotLocked(const FriendsManager::List& friends, int kind) {
    FriendsManager::List free = friends;
    std::erase_if(free, [kind](const auto& user) { return FriendsLock::instance().isLocked(user->network_id, kind); });
    return free;
}

FriendsManager::List FriendsHelper::getJammedFriends(const FriendsManager::List& friends) {
    FriendsManager::List jammed = friends;
    std::erase_if(jammed, [](const auto& user) { return !user->jammed; });
    return jammed;
}

FriendsManager::List& FriendsHelper::sortByOnline(FriendsManager::List& friends) {
    std::stable_partition(friends.begin(), friends.end(), [](const auto& user) { return user->online; });
    return friends;
}

void FriendsHelper::setVipForAppFriendsBy(const Value& entries) {
    for (const Value& entry : entries.items())
        if (SocApiUser* user = appFriend(entry["user_id"], "setVipForAppFriendsBy"))
            user->vip = true;
}

void FriendsHelper::setCollectedForAppFriendsBy(const Value& ids) {
    for (const Value& id : ids.items())
        if (SocApiUser* user = appFriend(id, "setCollectedForAppFriendsBy"))
            user->collected = true;
}

void FriendsHelper::setLevelDataForAppFriendsBy(const Value& entries) {
    for (const Value& entry : entries.items()) {
        SocApiUser* user = appFriend(entry["user_id"], "setLevelDataForAppFriendsBy");
        if (!user)
            continue;
        user->level = entry["level"].toInt();
        user->mirel_level = entry["mirel_level"].toInt();
        user->total_score = entry["total_score"].toInt();
        user->last_level_score = entry["last_level_score"].toInt();
        user->last_days_visit = entry["last_days_visit"].toInt();
        user->paying = entry["paying"].toInt();
    }
    if (entries.isList() && !entries.empty())
        EventManager::dispatch(Event(LEVELS_CHANGED));
}

} // namespace game
