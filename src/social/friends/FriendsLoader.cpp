#include "social/friends/FriendsLoader.h"

#include "core/log/Log.h"
#include "player/User.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsManager.h"

namespace game {
void FriendsLoader::load() {
    _adapter->getAppUserInfo(then(&FriendsLoader::onUserInfo));
}

SocApiNetwork::OnProfiles FriendsLoader::then(void (FriendsLoader::*step)(const Profiles&)) {
    return {[this, step](const Profiles& profiles) { (this->*step)(profiles); }, this};
}

void FriendsLoader::onUserInfo(const Profiles& profiles) {
    Log::i("[FriendsLoader]", "User Info Loaded", profiles.size());
    player().setSocApiUser(profiles.empty() ? nullptr : profiles.front());
    FriendsManager::instance().keepOnlyFor(OxaSocApi::network() + ":" + _adapter->getUserNetworkId());

    if (!_adapter->getPermission(OxaSocApi::PERMISSION_USER_FRIENDS)) {
        Log::w("[FriendsLoader]", "Abort Load Friends No Permission");
        return emit(FRIENDS_LOADED);
    }
    _adapter->getAppFriends(then(&FriendsLoader::onAppFriends));
}

void FriendsLoader::onAppFriends(const Profiles& profiles) {
    Log::i("[FriendsLoader]", "App Friends Loaded", profiles.size());
    for (const auto& profile : profiles)
        FriendsManager::instance().addAppFriend(profile);
    _adapter->getAllFriends(then(&FriendsLoader::onAllFriends));
}

void FriendsLoader::onAllFriends(const Profiles& profiles) {
    Log::i("[FriendsLoader]", "All Friends Loaded", profiles.size());
    for (const auto& profile : profiles)
        FriendsManager::instance().addFriend(profile);
    emit(FRIENDS_LOADED);
}

} // namespace game
