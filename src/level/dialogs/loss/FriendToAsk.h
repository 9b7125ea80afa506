#pragma once

#include "core/Prelude.h"

#include <set>
#include <string>

namespace game {

class SocApiUser;

/// Whom the continue offer proposes to ask: a friend who does not play and was not invited yet. It stays the same one,
/// from level to level, until the player asks or passes them over.
class FriendToAsk {
public:
    static FriendToAsk& instance();

    /// None when nobody is left to invite.
    const SocApiUser* propose();
    /// They come again only when all others have been passed over, too.
    void passOver();
    const std::string& id() const { return _requestCurrentFriendID; }

private:
    std::string _requestCurrentFriendID;
    std::set<std::string> _requestShownFriendsIDs;
};

} // namespace game
