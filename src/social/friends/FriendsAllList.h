#pragma once

#include "social/friends/FriendsManager.h"

#include <string>
#include <vector>

namespace game {

/// A list of all friends, in the orders in which they are best asked for something. It is apart from FriendsManager,
/// and no login fills it: its readers find it empty. Who plays is what FriendsAppList says.
class FriendsAllList {
public:
    using List = FriendsManager::List;

    // The friends, in the order of adding.
    static const List& allFriends();
    /// Appends all of them, known or not.
    static void setAllFriends(const List& friends); ///< nothing here calls it
    /// Appends those who are not there yet.
    static void addFriendProfiles(const List& friends); ///< nothing here calls it
    static SocApiUser* getFriendById(const std::string& id);
    static bool hasFriendWithId(const std::string& id) { return getFriendById(id) != nullptr; }
    /// Their ids, with commas between them.
    static std::string toStr(); ///< nothing here calls it

    // A list of ids beside them.
    static const std::vector<std::string>& allFriendsUids();     ///< nothing here calls it
    static void setAllFriendsUids(std::vector<std::string> ids); ///< nothing here calls it
    static void removeFromFriendsUids(const std::string& id);    ///< nothing here calls it

    // Selections. With a kind of request, those who are locked for it are left out.
    static List getNotAppFriends(int kind = 0);
    static List getCanInviteList(); ///< nothing here calls it
    /// Empty without a kind.
    static List getJammedFriends(int kind = 0);

    // The order for requests, drawn at first use: those who may be won back come first, those who play anyway last.
    static const List& getSmartListForRequests();
    static const List& getListForAskWindow() { return getSmartListForRequests(); } ///< nothing here calls it
    static List getNotLockedFriendsForRequests(int kind);                          ///< nothing here calls it
    static void moveToBottom_viralList(Ref<SocApiUser> user);                      ///< nothing here calls it
    static void clearSmartListForRequests();                                       ///< nothing here calls it

    /// The order for asking lives, fixed at first use: those who are likely to answer come first.
    static List& getListForAskLifeWindow(bool forLeftPanel = false); ///< nothing here calls it
};

} // namespace game
