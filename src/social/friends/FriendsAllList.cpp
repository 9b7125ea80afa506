/*
 * Keeps the player's friends for the run and derives from them the lists offered for invitations,
 * help and requests. FriendsAppList tells who plays, and FriendsHelper filters by the kind of
 * request. The orders for requests and for lives are built on first use and then kept, so a later
 * change to the friends does not show in them. clearSmartListForRequests drops the one for
 * requests, and the next query builds it anew.
 */
#include "social/friends/FriendsAllList.h"

#include "core/log/Log.h"
#include "core/util/Texts.h"
#include "engine/base/Random.h"
#include "engine/base/RunState.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsAppList.h"
#include "social/friends/FriendsHelper.h"

#include <algorithm>
#include <optional>

namespace game {
namespace {

using List = FriendsAllList::List;

struct Lists {
    List friends;
    std::vector<std::string> uids;
    std::optional<List> forRequests;
    std::optional<List> forLives;
    List forLeftPanel;
};

Lists& lists() {
    return runState<Lists>();
}

bool plays(const SocApiUser& user) {
    return FriendsAppList::issetFriendById(user.network_id);
}

List friendsWhoPlay(bool playing) {
    List chosen = lists().friends;
    std::erase_if(chosen, [playing](const auto& user) { return plays(*user) != playing; });
    return chosen;
}

// Both orders go group by group. Among those who play, the group of payers stands just before that of the others.
int requestGroup(const SocApiUser& user) {
    if (!plays(user))
        return user.online ? 3 : 6;
    // A payer who is online is in group 1 when last_days_visit is 3 and in group 7 when it is 2;
    // offline, in group 4. The same friend without payments comes one later, in 2, 8 or 5.
    const int payers = !user.online ? 4 : user.last_days_visit > 2 ? 1 : 7;
    return user.paying > 0 ? payers : payers + 1;
}

int askLifeGroup(const SocApiUser& user) {
    if (!plays(user))
        return user.online ? 3 : 6;
    // Here a low last_days_visit comes first: a payer at 4 is in group 1 online and 4 offline, at
    // 5 in group 7 or 9.
    const bool recent = user.last_days_visit < 5;
    const int payers = recent ? (user.online ? 1 : 4) : (user.online ? 7 : 9);
    return user.paying > 0 ? payers : payers + 1;
}

/// Each friend once; inside a group they keep their order.
List byGroup(List friends, int (*groupOf)(const SocApiUser&)) {
    std::stable_sort(friends.begin(), friends.end(),
                     [groupOf](const auto& a, const auto& b) { return groupOf(*a) < groupOf(*b); });
    // Dropping repeats after the sort keeps the first of them in its place.
    List ordered;
    for (const auto& user : friends)
        if (std::find(ordered.begin(), ordered.end(), user) == ordered.end())
            ordered.push_back(user);
    return ordered;
}

} // namespace

const List& FriendsAllList::allFriends() {
    return lists().friends;
}

void FriendsAllList::setAllFriends(const List& friends) {
    // Works on a copy, as the argument may be the stored list itself, which push_back could move
    // while the loop reads it. Friends already stored stay, and repeats are not checked.
    for (const auto& user : List(friends))
        if (user)
            lists().friends.push_back(user);
}

void FriendsAllList::addFriendProfiles(const List& friends) {
    for (const auto& user : friends)
        if (user && !hasFriendWithId(user->network_id))
            lists().friends.push_back(user);
}

SocApiUser* FriendsAllList::getFriendById(const std::string& id) {
    for (const auto& user : lists().friends)
        if (user->network_id == id)
            return user.get();
    return nullptr;
}

std::string FriendsAllList::toStr() {
    std::vector<std::string> ids;
    for (const auto& user : lists().friends)
        ids.push_back(user->network_id);
    return join(ids, ",");
}

const std::vector<std::string>& FriendsAllList::allFriendsUids() {
    return lists().uids;
}

void FriendsAllList::setAllFriendsUids(std::vector<std::string> ids) {
    lists().uids = std::move(ids);
}

void FriendsAllList::removeFromFriendsUids(const std::string& id) {
    auto& ids = lists().uids;
    // Takes out the first match alone; a repeated id stays.
    if (const auto first = std::find(ids.begin(), ids.end(), id); first != ids.end())
        ids.erase(first);
}

List FriendsAllList::getNotAppFriends(int kind) {
    return kind == 0 ? friendsWhoPlay(false) : FriendsHelper::getNotLocked(friendsWhoPlay(false), kind);
}

List FriendsAllList::getCanInviteList() {
    Log::i("[FriendsAllList]::getCanInviteList - total", allFriends().size(), "in game", friendsWhoPlay(true).size());
    return getNotAppFriends(FriendRequest::FRIEND_REQUEST_INVITE);
}

List FriendsAllList::getJammedFriends(int kind) {
    if (kind <= 0)
        return {};
    return FriendsHelper::getNotLocked(FriendsHelper::getJammedFriends(friendsWhoPlay(true)), kind);
}

const List& FriendsAllList::getSmartListForRequests() {
    if (!lists().forRequests) {
        List friends = allFriends();
        // Shuffled before the stable grouping, so chance decides the order inside a group but not
        // between groups.
        shuffle(friends);
        lists().forRequests = byGroup(std::move(friends), requestGroup);
    }
    return *lists().forRequests;
}

List FriendsAllList::getNotLockedFriendsForRequests(int kind) {
    return FriendsHelper::getNotLocked(getSmartListForRequests(), kind);
}

void FriendsAllList::moveToBottom_viralList(Ref<SocApiUser> user) {
    // Builds the order if there is none yet, or the optional below would be empty. A user who is
    // not in it is not added.
    getSmartListForRequests();
    if (std::erase(*lists().forRequests, user) > 0)
        lists().forRequests->push_back(user);
}

void FriendsAllList::clearSmartListForRequests() {
    lists().forRequests.reset();
}

List& FriendsAllList::getListForAskLifeWindow(bool forLeftPanel) {
    // Both lists start from one sort but are separate copies, so a caller who changes one through
    // the returned reference leaves the other as it is.
    if (!lists().forLives)
        lists().forLives = lists().forLeftPanel = byGroup(allFriends(), askLifeGroup);
    return forLeftPanel ? lists().forLeftPanel : *lists().forLives;
}

} // namespace game
