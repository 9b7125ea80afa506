#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

/// Remembers who was already sent a request of which kind (see FriendRequest), so that nobody is asked twice. A key is
/// a friend's network id or their `hash()`. A lock ends when the server says so, otherwise after a day. It outlasts a
/// change of network.
class FriendsLock {
public:
    static constexpr int ANY_KIND = -1;

    static FriendsLock& instance();

    bool isLocked(std::string_view key, int kind = ANY_KIND) const;
    int countOfLockedById(int kind) const; ///< nothing here calls it

    /// False when it was locked already; otherwise GuiEvent::UI_UPDATE_FRIENDS is sent. The server is not told.
    bool addToLock(const std::string& key, int kind);
    /// Adds the server's locks, a list of {friend_id, request_id, until}, to those that are there.
    void setList(const Value& records);
    void clearLockListByRequestId(int kind); ///< nothing here calls it

private:
    struct Lock {
        std::string friend_id;
        int request_id = ANY_KIND;
        double since = 0;   ///< on the server's clock
        double seconds = 0; ///< that it lasts

        bool holds() const;
    };

    /// Until that time of the server's; 0 is for a day.
    void put(const std::string& key, int kind, double until);

    std::vector<Lock> _locks;
};

} // namespace game
