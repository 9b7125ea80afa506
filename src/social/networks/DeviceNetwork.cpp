#include "social/networks/DeviceNetwork.h"

#include "core/log/Log.h"
#include "core/text/LangManager.h"

namespace game {

std::string DeviceNetwork::getLanguage() const {
    return LangManager::sysLanguage() == LangManager::RU ? LangManager::RU : LangManager::EN;
}

void DeviceNetwork::getProfiles(const NetworkIds&, OnProfiles callback) {
    const auto profile = make<SocApiUser>();
    profile->network_id = _viewerId;
    profile->first_name = profile->last_name = "Player";
    callback({profile});
}

void DeviceNetwork::showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText, OnText) {
    Log::e(_logChannel, "Error Method Unsupported");
}

} // namespace game
