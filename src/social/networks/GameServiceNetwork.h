#pragma once

#include "social/networks/SocApiNetwork.h"

namespace game {

/// The player of the platform's game service. It has a name but no friends; all that is social fails at once with
/// Reason::UNSUPPORTED.
class GameServiceNetwork : public SocApiNetwork {
public:
    /// What the game service does not tell is taken from `viewer_id`, `firstName` and `lastName`.
    explicit GameServiceNetwork(const Value& params);

    std::string getUserNetworkId() const override { return _profile->network_id; }
    std::string getLanguage() const override;

    void getAppUserInfo(OnProfiles callback) override { getProfiles({getUserNetworkId()}, callback); }
    void getAppFriends(OnProfiles callback) override { callback({}); }
    void getAllFriends(OnProfiles callback) override { callback({}); }
    void getProfiles(const NetworkIds& ids, OnProfiles callback) override;

    NetworkIds sendRequest(const std::string& message, const NetworkIds& ids, RequestCallbacks callbacks) override;
    NetworkIds sendInvite(const std::string& message, const NetworkIds& ids,
                          RequestCallbacks callbacks) override; ///< nothing here calls it
    void sendNoticeOnWall(const std::string&, const std::string&, const WallPostImageType&, OnText, OnText) override;

    void setUserStatus(const std::string& text, OnText callback) override; ///< nothing here calls it
    void uploadToAlbum(const std::string&, const std::string&, Callback<> callback) override {
        callback();
    }                                                                                    ///< nothing here calls it
    void getUserGroups(const std::string&, Callback<> callback) override { callback(); } ///< nothing here calls it
    void getUserSettings(Callback<> callback) override { callback(); }
    void showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText, OnText) override;

private:
    Ref<SocApiUser> _profile = make<SocApiUser>();
};

} // namespace game
