#pragma once

#include "social/networks/SocApiNetwork.h"
#include "social/networks/rest/RestQueue.h"

namespace game {

/// What the adapters of Odnoklassniki and Moi Mir share: their interfaces name the same calls alike. Neither grants a
/// permission, so the social load ends with the player's profile. A call that fails gives no profiles.
class RestNetwork : public SocApiNetwork {
public:
    std::string getLanguage() const override { return "ru"; }

    void getAppUserInfo(OnProfiles callback) override { getProfiles({getUserNetworkId()}, callback); }
    void getAppFriends(OnProfiles callback) override;
    /// The first 50.
    void getAllFriends(OnProfiles callback) override;
    void getProfiles(const NetworkIds& ids, OnProfiles callback) override;

    void sigIt(Value params) const override;
    void showPaymentOrOrderBox(int, int, const std::string&, const std::string&, OnText, OnText) override;

protected:
    using Api = void (*)(const std::string& method, const Value& parameters, RestQueue::OnReply callback,
                         RestQueue::OnReply failure);

    RestNetwork(const char* logChannel, Api api) : _logChannel(logChannel), _api(api) {}

    // The network's own forms.
    /// The list of ids in the reply to "friends.getAppUsers".
    virtual Value appUsersIn(const Value& reply) const = 0;
    /// What "users.getInfo" takes besides the ids.
    virtual Value profileQuery() const { return Value::object(); }
    /// Fills in picture and sex.
    virtual void readLooks(const Value& person, SocApiUser& profile) const = 0;

    /// For the call that sends a message, which reaches only the first of the friends: tells them what its reply says.
    static RestQueue::OnReply messageAnswer(const NetworkIds& ids, const RequestCallbacks& callbacks);

    const char* _logChannel;

private:
    /// A failure is answered like an error reply.
    void ask(const std::string& method, const Value& parameters, std::function<void(const Value&)> onReply);
    void logUnlessList(const char* step, const Value& reply) const;

    Api _api;
};

} // namespace game
