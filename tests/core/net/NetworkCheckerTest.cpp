#include "core/net/NetworkChecker.h"

#include "core/net/NetworkStatusProvider.h"
#include "core/net/Outcome.h"
#include "engine/net/Http.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::ElementsAre, testing::IsEmpty;

class Probe : public kit::EngineTest {
protected:
    Probe() {
        for (const auto type : {NetworkChecker::CHANGE, NetworkChecker::CONNECTION_AVAILABLE,
                                NetworkChecker::CONNECTION_LOST, NetworkChecker::CONNECTION_LOST_POPUP})
            NetworkChecker::dispatcher().on(type, nullptr, [this](Event& event) { events.push_back(event.type); });
    }

    static void answer(HttpReply reply) { http().route(NetworkChecker::DEFAULT_PING_URL, std::move(reply)); }
    static std::string check() {
        const Outcome outcome = NetworkChecker::checkNetwork();
        step(NetworkChecker::CHECK_TIMEOUT);
        return outcome.text();
    }

    std::vector<std::string> events;
};

TEST_F(Probe, JudgesEachKindOfReply) {
    const std::pair<HttpReply, const char*> cases[] = {
        {{.status = 204}, "ok true"},           {{.status = 404}, "failed Status 404"},
        {{.status = 201}, "failed Status 201"}, {{.status = 206}, "ok true"},
        {{.error = 2}, "failed IO Error"},      {{.never = true}, "failed Request Timeout"}};
    for (const auto& [reply, outcome] : cases) {
        answer(reply);
        EXPECT_EQ(check(), outcome);
    }
    EXPECT_THAT(events, ElementsAre("change", "connection_available", "change", "connection_lost", "change",
                                    "connection_available", "change", "connection_lost"));
}

TEST_F(Probe, CallersShareOneRequestAndOnePopup) {
    answer({.afterMs = 100, .status = 500});
    const Outcome first = NetworkChecker::checkNetwork(true);
    const Outcome second = NetworkChecker::checkNetwork();
    step(200);
    EXPECT_EQ(http().log().size(), 1u);
    EXPECT_EQ(first.text(), "failed Status 500");
    EXPECT_EQ(second.text(), first.text());
    check();
    EXPECT_THAT(events, ElementsAre("connection_lost_popup"));
}

TEST_F(Probe, RepeatsOnlyOnAMapInTheForeground) {
    const auto provider = make<NetworkStatusProvider>();
    answer({});
    NetworkChecker::checkNetwork();
    step(25'000);
    EXPECT_EQ(http().log().size(), 3u);
    EXPECT_TRUE(provider->available());

    NetworkChecker::setAutoCheck(false);
    step(60'000);
    EXPECT_EQ(http().log().size(), 3u);
    answer({.status = 503});
    EXPECT_EQ(check(), "failed Status 503");
    EXPECT_FALSE(provider->available());

    NetworkChecker::setEnabled(false);
    NetworkChecker::setAutoCheck(true);
    EXPECT_EQ(check(), "failed Checker Disabled");
    step(60'000);
    EXPECT_EQ(http().log().size(), 4u);
}

TEST_F(Probe, SendsNothingWithoutANetworkOrAnAddress) {
    NetworkChecker::setReachability([] { return false; });
    EXPECT_EQ(check(), "failed Network Unreachable");
    NetworkChecker::setPingURL("");
    EXPECT_EQ(check(), "failed No Ping URL Set");
    NetworkChecker::setReachability({});
    NetworkChecker::setPingURL(NetworkChecker::DEFAULT_PING_URL);
    step(1);
    EXPECT_THAT(http().log(), IsEmpty());
}

TEST_F(Probe, AListenerMayStartTheNextProbe) {
    answer({.afterMs = 10});
    std::optional<Outcome> inner;
    NetworkChecker::dispatcher().on(NetworkChecker::CONNECTION_AVAILABLE, nullptr, [&] {
        EXPECT_TRUE(NetworkChecker::getNetworkAvailable());
        answer({.afterMs = 10, .status = 404});
        inner = NetworkChecker::checkNetwork();
    });
    EXPECT_EQ(check(), "ok true");
    EXPECT_EQ(inner->text(), "ok true");
    EXPECT_EQ(http().log().size(), 2u);
    EXPECT_FALSE(NetworkChecker::getNetworkAvailable());
    step(NetworkChecker::PING_INTERVAL);
    EXPECT_EQ(http().log().size(), 3u) << "one re-check, not one for each probe";
}

} // namespace
} // namespace game
