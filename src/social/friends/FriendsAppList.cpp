#include "social/friends/FriendsAppList.h"

#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "core/util/Utils.h"
#include "engine/base/RunState.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "social/friends/FriendsAllList.h"

#include <algorithm>

namespace game {
namespace {

using Ids = FriendsAppList::Ids;

struct Players {
    Ids playing;
    Ids collected;
    Ids lost;
    std::map<int, Value> tops;
    std::optional<std::map<int, Ref<SocApiUser>>> holders; ///< by level
};

Players& players() {
    return runState<Players>();
}

bool contains(const Ids& ids, const std::string& id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

bool isOnMainMap(int level) {
    return level >= 1 && level <= LocationList::maxlevel();
}

/// The profile that a record is about; none unless that friend plays.
SocApiUser* profileOf(const Value& record) {
    const std::string id = record["user_id"].toText();
    if (!FriendsAppList::issetFriendById(id))
        return nullptr;
    SocApiUser* user = FriendsAllList::getFriendById(id);
    if (!user)
        Log::add("lost friend:" + id);
    return user;
}

} // namespace

const Ids& FriendsAppList::appFriends() {
    return players().playing;
}

void FriendsAppList::setAppFriends(Ids ids) {
    players().playing = std::move(ids);
}

bool FriendsAppList::issetFriendById(const std::string& id) {
    return contains(appFriends(), id);
}

std::string FriendsAppList::toStr() {
    return join(appFriends(), ",");
}

FriendsManager::List FriendsAppList::getFullFriendsInfo() {
    FriendsManager::List profiles;
    for (const std::string& id : appFriends())
        if (SocApiUser* user = FriendsAllList::getFriendById(id))
            profiles.push_back(user);
    return profiles;
}

void FriendsAppList::reset() {
    auto profiles = getFullFriendsInfo();
    std::stable_sort(profiles.begin(), profiles.end(),
                     [](const auto& a, const auto& b) { return a->level > b->level; });
    players().playing.clear();
    for (const auto& user : profiles)
        players().playing.push_back(user->network_id);
}

void FriendsAppList::initFriendsLevel(const Value& records) {
    for (const Value& record : records.items()) {
        if (SocApiUser* user = profileOf(record)) {
            user->level = record["level"].toInt();
            user->last_level_score = record["last_level_score"].toInt();
            user->last_days_visit = record["last_days_visit"].toInt();
            user->paying = record["paying"].toInt();
        }
    }
}

void FriendsAppList::initVipFriends(const Value& records) {
    for (const Value& record : records.items())
        if (SocApiUser* user = profileOf(record))
            user->vip = true;
}

void FriendsAppList::initJammedFriends(const Value& records) {
    for (const Value& record : records.items())
        if (SocApiUser* user = profileOf(record))
            user->jammed = true;
}

void FriendsAppList::initCollectedFriends(Ids ids) {
    players().collected = std::move(ids);
    for (const auto& user : getFullFriendsInfo())
        user->collected = contains(players().collected, user->network_id);
}

const Ids& FriendsAppList::collectedFriends() {
    return players().collected;
}

void FriendsAppList::setTopScoresForLevel(int level, const Value& entries) {
    players().tops[level] = entries;
}

Value FriendsAppList::getTopScoresForLevel(int level) {
    return players().tops[level];
}

std::vector<FriendData> FriendsAppList::getSortedTopScoresForLevel(int level) {
    return FriendsManager::instance().getSortedTopScoresForLevel(level);
}

void FriendsAppList::setTopScoresForAllLevel(const Value& holders) {
    if (holders.isNone())
        return;
    auto& byLevel = players().holders.emplace();
    for (const auto& [key, holder] : holders.entries()) {
        const std::string id = holder.toText();
        if (const int level = Value(key).toInt(); isOnMainMap(level))
            byLevel[level] = id == player().network_id ? player().socData() : FriendsAllList::getFriendById(id);
    }
}

void FriendsAppList::updateTopScoresForLevel(int level, int) {
    if (players().holders && isOnMainMap(level))
        (*players().holders)[level] = player().socData();
}

SocApiUser* FriendsAppList::getUserDataFromLevel(int level) {
    return players().holders && isOnMainMap(level) ? (*players().holders)[level].get() : nullptr;
}

void FriendsAppList::setThreeDaysLost(const Value& records) {
    for (const Value& record : records.items())
        players().lost.push_back(record["user_id"].toText());
}

int FriendsAppList::getThreeDaysLostCount() {
    return static_cast<int>(players().lost.size());
}

std::optional<std::string> FriendsAppList::getRandomLostId() {
    Ids lost = players().lost;
    return Utils::arrayRandomPop(lost);
}

} // namespace game
