#pragma once

#include "social/networks/SocApiNetwork.h"

namespace game {

/// A network of one person, who is known only by an id of the device: no name, no friends, no posts, no signature.
class DeviceNetwork : public SocApiNetwork {
public:
    std::string getUserNetworkId() const override { return _viewerId; }
    /// Russian on a Russian device, English on any other.
    std::string getLanguage() const override;

    void getAppUserInfo(OnProfiles callback) override { getProfiles({_viewerId}, callback); }
    void getAppFriends(OnProfiles callback) override { callback({}); }
    void getAllFriends(OnProfiles callback) override { callback({}); }
    /// A new profile of the player, whatever the ids.
    void getProfiles(const NetworkIds& ids, OnProfiles callback) override;

    void getUserSettings(Callback<> callback) override { callback(); } ///< nothing here calls it
    void showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText,
                               OnText) override; ///< nothing here calls it

protected:
    DeviceNetwork(const char* logChannel, const Value& params)
        : _logChannel(logChannel), _viewerId(params["viewer_id"].toText()) {}

private:
    const char* _logChannel;
    std::string _viewerId;
};

} // namespace game
