#pragma once

#include "social/networks/SocApiNetwork.h"

#include <functional>
#include <map>

namespace game {

struct GraphEvent;

/// The adapter of Facebook, for one login that has succeeded on the device. Its load is a chain with one request in
/// flight: app requests, profile, permissions, friends who play, friends to invite. A profile or a last list that
/// cannot be had, and permissions that never come, end it with NetworkEvent::API_ERROR; it gets over all else.
class FBMNetwork : public SocApiNetwork {
public:
    static constexpr const char* LOG_CH = "[FBMNetwork]";

    /// The field of the general settings that keeps the last reply about permissions.
    static constexpr const char* PERMISSION_DATA = "PERMISSION_DATA";

    /// The setting "facebook_app_id".
    static std::string APP_ID();

    /// `params` is the player's own record from the login.
    explicit FBMNetwork(Value params) : _params(std::move(params)) {}

    bool isFacebook() const override { return true; }
    bool announcesReadiness() const override { return true; }

    // The player.
    std::string getUserNetworkId() const override { return _params["id"].toText(); }
    std::string getLanguage() const override;
    bool getPermission(const std::string& name) const override;
    std::string referrer() const override { return _referrer; }

    // Profiles.
    void getAppUserInfo(OnProfiles callback) override;
    void getAppFriends(OnProfiles callback) override;
    void getAllFriends(OnProfiles callback) override;
    /// Of the first 50.
    void getProfiles(const NetworkIds& ids, OnProfiles callback) override;

    // Requests and posts. Without the internet they show the toast and fail inside the call. They are answered also
    // when the adapter has been replaced meanwhile.
    /// Goes to the first 50.
    NetworkIds sendRequest(const std::string& message, const NetworkIds& ids, RequestCallbacks callbacks = {}) override;
    void showInviteWindow(const std::string& text = {}) override;
    void sendNoticeOnWall(const std::string& title, const std::string& description, const WallPostImageType& image,
                          OnText onDone, OnText onError = {}) override;
    void sendAction(const OpenGraphPost& post) override;

    void sigIt(Value params) const override;
    void showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText, OnText) override;

protected:
    void made() override;

private:
    void get(const std::string& path, const Value& params, std::function<void(const GraphEvent&)> onEnd);
    void onAppRequests(const GraphEvent& event);
    void checkPermissions(const Ref<SocApiUser>& profile, const OnProfiles& callback);

    Value _params;
    std::string _locale; ///< "ru_RU"; known with the profile
    std::string _referrer = "0";
    std::map<std::string, bool> _permissions; ///< whether each is granted
};

} // namespace game
