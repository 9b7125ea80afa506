#pragma once

#include "engine/time/Clock.h"
#include "social/OxaSocApi.h"
#include "social/networks/RequestSignature.h"
#include "social/networks/SocialAdapters.h"
#include "state/NetworkEvent.h"

namespace kit {

inline eng::Ref<game::SocApiUser> person(const std::string& id, const std::string& firstName = "Ann") {
    const auto user = eng::make<game::SocApiUser>();
    user->network_id = id;
    user->first_name = firstName;
    return user;
}

/// Stands in for Facebook's adapter. Every answer takes `answerMs`, and as it is, every request and post succeeds.
///
///     const auto facebook = FakeNetwork::logIn("77", {person("1")}, {person("2")});
///     step(100);   // the social load has ended
class FakeNetwork : public game::SocApiNetwork {
public:
    enum class RequestOutcome { Sent, ReachesNobody, Fails, Cancelled };

    /// The adapter of the next logins to Facebook.
    static eng::Ref<FakeNetwork> install(const std::string& id, game::Profiles playing = {},
                                         game::Profiles others = {}) {
        const auto network = eng::make<FakeNetwork>();
        network->me = person(id, "Me");
        network->playing = std::move(playing);
        network->others = std::move(others);
        game::SocialAdapters::add(game::OxaSocApi::FBMOBILE, [network](const eng::Value&) {
            network->later(
                [] { game::OxaSocApi::dispatcher().dispatch(game::NetworkEvent(game::NetworkEvent::API_READY)); });
            return network;
        });
        return network;
    }
    static eng::Ref<FakeNetwork> logIn(const std::string& id, game::Profiles playing = {}, game::Profiles others = {}) {
        const auto network = install(id, std::move(playing), std::move(others));
        game::OxaSocApi::setNetwork(game::OxaSocApi::FBMOBILE);
        game::OxaSocApi::init(eng::Value::object({{"id", id}}));
        return network;
    }

    bool isFacebook() const override { return true; }
    bool announcesReadiness() const override { return true; }
    std::string getUserNetworkId() const override { return me->network_id; }
    std::string getLanguage() const override { return "en"; }
    bool getPermission(const std::string&) const override { return showsFriends; }

    void getAppUserInfo(OnProfiles callback) override { answer(callback, {me}); }
    void getAppFriends(OnProfiles callback) override { answer(callback, playing); }
    void getAllFriends(OnProfiles callback) override { answer(callback, others); }
    void getProfiles(const game::NetworkIds&, OnProfiles callback) override { answer(callback, {}); }

    game::NetworkIds sendRequest(const std::string& message, const game::NetworkIds& ids,
                                 game::RequestCallbacks callbacks) override {
        requests.push_back(message);
        later([ids, callbacks, outcome = requestOutcome] {
            if (outcome == RequestOutcome::Fails)
                callbacks.onFail(ids, "Error");
            else if (outcome == RequestOutcome::Cancelled)
                callbacks.onCancel(ids);
            else
                callbacks.onOk(outcome == RequestOutcome::Sent ? ids : game::NetworkIds(), "request");
        });
        return ids;
    }
    void sendNoticeOnWall(const std::string& title, const std::string&, const game::WallPostImageType& picture,
                          OnText onDone, OnText) override {
        posts.push_back(picture.name());
        wallTitles.push_back(title);
        later([onDone] { onDone("post"); });
    }
    void sendAction(const game::OpenGraphPost& post) override {
        posts.emplace_back(post.action.name);
        stories.push_back(post);
        later([onDone = post.onDone] { onDone("post"); });
    }
    void sigIt(eng::Value params) const override {
        params.set("sig", game::RequestSignature::of(params, game::OxaSocApi::auth_key()));
    }

    eng::Ref<game::SocApiUser> me;
    game::Profiles playing;
    game::Profiles others;
    bool showsFriends = true;
    double answerMs = 10;
    RequestOutcome requestOutcome = RequestOutcome::Sent;

    std::vector<std::string> requests; ///< their messages
    std::vector<std::string> posts;    ///< the names of their pictures, or of their actions
    std::vector<std::string> wallTitles;
    std::vector<game::OpenGraphPost> stories;

private:
    void later(std::function<void()> action) { eng::after(answerMs, std::move(action), this); }
    void answer(const OnProfiles& callback, const game::Profiles& profiles) {
        later([callback, profiles] { callback(profiles); });
    }
};

} // namespace kit
