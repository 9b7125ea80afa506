#include "widgets/friends/FriendRanking.h"

#include "core/util/Utils.h"
#include "engine/formats/Numbers.h"
#include "engine/formats/Unicode.h"
#include "player/User.h"
#include "rules/LevelParams.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"

#include <algorithm>

namespace game {

namespace {

using Rows = std::vector<FriendData>;

FriendData rowOf(const SocApiUser* profile, int score) {
    FriendData row(profile);
    row.currentLevelScore = score;
    row.inGame = true;
    return row;
}

/// Takes everybody who gets a row out of `friends`.
Rows rowsOfTop(const FriendsManager::Top& top, FriendsManager::List& friends, int level, int levelScore) {
    const SocApiUser* me = player().socData();
    const int multiplier = LevelParams::getLevelById(level)->scoreMultiplier();
    Rows rows;
    for (const TopEntry& entry : top) {
        const int score = toInt32(double(entry.score) * multiplier);
        if (me && entry.user_id == me->network_id) {
            rows.push_back(rowOf(me, std::max(score, levelScore)));
            rows.back().me = true;
            continue;
        }
        const auto found = std::ranges::find(friends, entry.user_id, [](SocApiUser* user) { return user->network_id; });
        if (score != 0 && found != friends.end()) {
            rows.push_back(rowOf(*found, score));
            friends.erase(found);
        }
    }

    const auto locked = std::stable_partition(rows.begin(), rows.end(), [](const FriendData& row) {
        return !FriendsLock::instance().isLocked(row.network_id, FriendRequest::FRIEND_REQUEST_SEND_LIFE);
    });
    std::ranges::stable_sort(rows.begin(), locked, std::greater(), &FriendData::currentLevelScore);
    rows.resize(std::min(rows.size(), FriendRanking::MAX_ROWS));
    return rows;
}

void fillUp(Rows& rows, FriendsManager::List& friends) {
    const auto scored = std::ssize(rows);
    while (rows.size() < FriendRanking::MAX_ROWS && !friends.empty())
        rows.push_back(rowOf(*Utils::arrayRandomPop(friends), 0));
    std::stable_sort(rows.begin() + scored, rows.end(), [](const FriendData& a, const FriendData& b) {
        return compareNoCase(a.firstName, b.firstName) < 0;
    });
}

} // namespace

Rows FriendRanking::rows(int level, int levelScore) {
    FriendsManager::List friends = FriendsManager::instance().appFriends();
    if (friends.empty())
        return {};
    const FriendsManager::Top* top = FriendsManager::instance().getTopScoresByLevel(level);
    Rows rows = top ? rowsOfTop(*top, friends, level, levelScore) : Rows();
    fillUp(rows, friends);
    for (int place = 0; FriendData & row : rows)
        row.num = ++place;
    return rows;
}

} // namespace game
