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
    static void setAppFriends(Ids ids);                 ///< nothing here calls it
    static const Ids& getTop() { return appFriends(); } ///< nothing here calls it
    static bool issetFriendById(const std::string& id);
    static std::string toStr();
    /// Their profiles, as far as they are known.
    static FriendsManager::List getFullFriendsInfo();
    /// Orders the ids by level, the highest first; those without a profile go.
    static void reset();

    // The server's data: lists of records with a `user_id`, or of ids.
    static void initFriendsLevel(const Value& records);  ///< nothing here calls it
    static void initVipFriends(const Value& records);    ///< nothing here calls it
    static void initJammedFriends(const Value& records); ///< nothing here calls it
    static void initCollectedFriends(Ids ids);           ///< nothing here calls it
    static const Ids& collectedFriends();                ///< nothing here calls it

    // Tops.
    static void setTopScoresForLevel(int level, const Value& entries); ///< nothing here calls it
    /// Undefined when none was set.
    static Value getTopScoresForLevel(int level);
    static std::vector<FriendData> getSortedTopScoresForLevel(int level);

    // Who holds the record of each level of the main map.
    /// An object of network ids by level.
    static void setTopScoresForAllLevel(const Value& holders); ///< nothing here calls it
    /// The player takes the record, once the holders are known.
    static void updateTopScoresForLevel(int level, int score); ///< nothing here calls it
    static SocApiUser* getUserDataFromLevel(int level);        ///< nothing here calls it

    // Those who have not played for three days.
    static void setThreeDaysLost(const Value& records);  ///< nothing here calls it
    static int getThreeDaysLostCount();                  ///< nothing here calls it
    static std::optional<std::string> getRandomLostId(); ///< nothing here calls it
};

} // namespace game
