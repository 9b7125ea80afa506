#pragma once

#include "engine/base/Dispatcher.h"
#include "social/networks/SocApiNetwork.h"

namespace game {

/// The social load of one login: the player's profile and, where the network shows them, the friends who play and then
/// all others. It has no time-out of its own. Once disposed it writes and reports nothing more.
class FriendsLoader : public Dispatcher {
public:
    static constexpr const char* FRIENDS_LOADED = "friends_loaded";

    explicit FriendsLoader(Ref<SocApiNetwork> adapter) : _adapter(std::move(adapter)) {}

    /// With a local adapter all is done before it returns.
    void load();

private:
    SocApiNetwork::OnProfiles then(void (FriendsLoader::*step)(const Profiles&));
    void onUserInfo(const Profiles& profiles);
    void onAppFriends(const Profiles& profiles);
    void onAllFriends(const Profiles& profiles);

    Ref<SocApiNetwork> _adapter;
};

} // namespace game
