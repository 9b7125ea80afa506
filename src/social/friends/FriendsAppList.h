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
    static void setAppFriends(Ids ids);                 ///< no caller yet
    static const Ids& getTop() { return appFriends(); } ///< no caller yet
    static bool issetFriendById(const std::string& id);
    static std::string toStr();
    /// Their profiles, as far as they are known.
    static FriendsManager::List getFullFriendsInfo();
    /// Orders the ids by level, the highest first; those without a profile go.
    static void reset();

    // The server's data: lists of records with a `user_id`, or of ids.
    static void initFriendsLevel(const Value& records);  ///< no caller yet
    static void initVipFriends(const Value& records);    ///< no caller yet
    static void initJammedFriends(const Value& records); ///< no caller yet
    static void initCollectedFriends(Ids ids);           ///< no caller yet
    static const Ids& collectedFriends();                ///< no caller yet

    // Tops.
    static void setTopScoresForLevel(int level, const Value& entries); ///< no caller yet
    /// Undefined when none was set.
    static Value getTopScoresForLevel(int level);
    static std::vector<FriendData> getSortedTopScoresForLevel(int level);

    // Who holds the record of each level of the main map.
    /// An object of network ids by level.
    static void setTopScoresForAllLevel(const Value& holders); ///< no caller yet
    /// The player takes the record, once the holders are known.
    static void updateTopScoresForLevel(int level, int score); ///< no caller yet
    static SocApiUser* getUserDataFromLevel(int level);        ///< no caller yet

    // Those who have not played for three days.
    static void setThreeDaysLost(const Value& records);  ///< no caller yet
    static int getThreeDaysLostCount();                  ///< no caller yet
    static std::optional<std::string> getRandomLostId(); ///< no caller yet
};

} // namespace game
