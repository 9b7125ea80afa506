#pragma once

#include "social/networks/rest/RestNetwork.h"

namespace game {

/// The adapter of Odnoklassniki, on top of OKConnect. A message or a post that gets no reply is never answered.
class OKMNetwork : public RestNetwork {
public:
    explicit OKMNetwork(const Value& params);

    std::string getUserNetworkId() const override;
    std::string loginData() const override;

    /// Only the first friend gets it.
    NetworkIds sendRequest(const std::string& message, const NetworkIds& ids, RequestCallbacks callbacks = {}) override;
    void showInviteWindow(const std::string& text = {}) override;
    /// Shares a link, without title and picture. Any reply counts as done, and goes to the latest post.
    void sendNoticeOnWall(const std::string& title, const std::string& description, const WallPostImageType& image,
                          OnText onDone, OnText onError = {}) override;

    void getUserGroups(const std::string&, Callback<> callback) override { callback(); }
    void getUserSettings(Callback<> callback) override { callback(); }

private:
    Value appUsersIn(const Value& reply) const override { return reply["uids"]; }
    Value profileQuery() const override;
    void readLooks(const Value& person, SocApiUser& profile) const override;

    OnText _onPosted;
};

} // namespace game
