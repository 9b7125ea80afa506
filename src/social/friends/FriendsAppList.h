#pragma once

#include "social/friends/FriendsManager.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

/// The ids of those in FriendsAllList who play, with the tops of levels and who holds each. Like that list it is apart
/// from FriendsManager, and no login fills it.
class FriendsAppList {
public:
    using Ids = std::vector<std::string>;

    // Who plays.
    static const Ids& appFriends();
    static void setAppFriends(Ids ids);
    static const Ids& getTop() { return appFriends(); }
    static bool issetFriendById(const std::string& id);
    static std::string toStr();
    /// Their profiles, as far as they are known.
    static FriendsManager::List getFullFriendsInfo();
    /// Orders the ids by level, the highest first; those without a profile go.
    static void reset();

    // The server's data: lists of records with a `user_id`, or of ids.
    static void initFriendsLevel(const Value& records);
    static void initVipFriends(const Value& records);
    static void initJammedFriends(const Value& records);
    static void initCollectedFriends(Ids ids);
    static const Ids& collectedFriends();

    // Tops.
    static void setTopScoresForLevel(int level, const Value& entries);
    /// Undefined when none was set.
    static Value getTopScoresForLevel(int level);
    static std::vector<FriendData> getSortedTopScoresForLevel(int level);

    // Who holds the record of each level of the main map.
    /// An object of network ids by level.
    static void setTopScoresForAllLevel(const Value& holders);
    /// The player takes the record, once the holders are known.
    static void updateTopScoresForLevel(int level, int score);
    static SocApiUser* getUserDataFromLevel(int level);

    // Those who have not played for three days.
    static void setThreeDaysLost(const Value& records);
    static int getThreeDaysLostCount();
    static std::optional<std::string> getRandomLostId();
};

} // namespace game
