#pragma once

#include "engine/formats/Value.h"
#include "social/friends/FriendsManager.h"

namespace game {

/// Filters for lists of friends, and the way of the game server's data onto the friends who play.
struct FriendsHelper {
    /// On the bus, after friends' levels have arrived: the main map places their avatars anew.
    static constexpr const char* LEVELS_CHANGED = "friendsLevelsChanged";

    // Lists.
    static FriendsManager::List getNotLocked(const FriendsManager::List& friends, int kind);
    static FriendsManager::List getJammedFriends(const FriendsManager::List& friends);
    /// Puts those who are online first, in the list itself.
    static FriendsManager::List& sortByOnline(FriendsManager::List& friends);

    // Fields of a reply. An id that is no app friend's is logged and passed over.
    /// A list of {user_id}.
    static void setVipForAppFriendsBy(const Value& entries);
    /// A list of ids.
    static void setCollectedForAppFriendsBy(const Value& ids);
    /// The game server's `friends_level`.
    static void setLevelDataForAppFriendsBy(const Value& entries);
};

} // namespace game
