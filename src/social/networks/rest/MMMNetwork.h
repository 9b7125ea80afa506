#pragma once

#include "social/networks/rest/RestNetwork.h"

namespace game {

class WebVisit;

/// The adapter of Moi Mir, on top of MMConnect. Its own settings are "mm_share_url" and "mm_apps_url".
class MMMNetwork : public RestNetwork {
public:
    explicit MMMNetwork(const Value& params);
    ~MMMNetwork() override;

    std::string getUserNetworkId() const override;
    std::string loginData() const override;

    /// Only the first friend gets it.
    NetworkIds sendRequest(const std::string& message, const NetworkIds& ids, RequestCallbacks callbacks = {}) override;
    void showInviteWindow(const std::string& text = {}) override;
    /// Opens the share page in the web view. A post that the player leaves unfinished is never answered.
    void sendNoticeOnWall(const std::string& title, const std::string& description, const WallPostImageType& image,
                          OnText onDone, OnText onError = {}) override;

private:
    Value appUsersIn(const Value& reply) const override { return reply; }
    void readLooks(const Value& person, SocApiUser& profile) const override;
    void leaveSharePage();

    Ref<WebVisit> _sharePage;
};

} // namespace game
