#pragma once

#include "core/util/Hash.h"
#include "engine/formats/Value.h"
#include "social/friends/FriendData.h"
#include "state/SocApiUser.h"

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// One line of a level's top, as the game server sent it.
struct TopEntry {
    std::string user_id;
    int score = 0; ///< raw: displays multiply it
};

/// The player's friends on the current network, and their best scores level by level. Each friend is either one who
/// plays the game (an app friend) or one who does not.
class FriendsManager {
public:
    using List = std::vector<Ref<SocApiUser>>;
    using ById = Hash<std::string, Ref<SocApiUser>>;
    using Top = std::vector<TopEntry>;

    static FriendsManager& instance();
    /// Whether anybody has asked for it yet.
    static bool isInstance();

    // Filling it. A friend who is known stays the same object; one who has begun to play joins the app friends.
    void addAppFriend(const Ref<SocApiUser>& user) { addFriend(user, true); }
    void addFriend(const Ref<SocApiUser>& user, bool asAppFriend = false);
    /// Forgets friends and tops.
    void reset();
    /// At every login: forgets them when they are those of another account.
    void keepOnlyFor(const std::string& account);

    // The friends, in the order of adding. These are the live lists: copy one to change or keep it.
    const List& allFriends() const { return _all.list; }
    const List& appFriends() const { return _app.list; }
    const List& notInAppFriends() const { return _notInApp.list; }
    List allFriendsArr() const { return _all.list; }
    List notInAppFriendsArr() const { return _notInApp.list; }
    const ById& allFriendsHash() const { return _all.byId; } ///< nothing here calls it
    const ById& appFriendsHash() const { return _app.byId; }
    const ById& notInAppFriendsHash() const { return _notInApp.byId; } ///< nothing here calls it
    /// None for a stranger.
    SocApiUser* getFriendById(std::string_view id) const;
    /// The app friends who stand on that level, in its world.
    List getFriendsAtLevel(int level) const;

    // Tops. An empty top is not an absent one: the server has been asked.
    /// `entries` is the server's list of {user_id, score}; whatever is no list makes the top absent.
    void setTopScoresByLevel(int level, const Value& entries);
    /// After a win: whoever it was stands in the level's top with their best, when that top is known.
    void addTopScore(int level, const std::string& id, int score);
    /// None when absent; valid until the level's top is set again.
    const Top* getTopScoresByLevel(int level) const;
    /// The player and the friends who have a score on the level, the best first, numbered.
    std::vector<FriendData> getSortedTopScoresForLevel(int level) const;

private:
    struct Group {
        void add(const Ref<SocApiUser>& user);
        void remove(const Ref<SocApiUser>& user);

        List list;
        ById byId;
    };

    Group _all;
    Group _app;
    Group _notInApp;
    std::map<int, Top> _tops;
    std::string _account; ///< whose friends they are; "" before a login
};

} // namespace game
