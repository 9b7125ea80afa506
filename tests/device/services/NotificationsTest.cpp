#include "engine/services/Notifications.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "device/notifications/APN.h"
#include "device/notifications/CoreMobileManager.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "kit/Servers.h"
#include "player/User.h"
#include "player/catalog/CraftResources.h"
#include "state/AppState.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ServerSettings.h"

namespace {

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

struct Reminders : kit::EngineTest {
    /// A player with two lives of five, the next due in 600 s.
    static void start(bool supported = true) {
        kit::scriptServices(concat(R"({"notifications.supported": [{"ok": )", supported, "}]}"));
        LocalPushManager::init();
        appState().langReady = true;
        serverSettings().INITIAL_USER = parseJson(R"({"max_life": 5})");
        player().updateFromObject(parseJson(R"({"max_life": 5, "life": 2, "life_restored_sec": 600})"));
    }
    /// Seconds by id.
    static std::map<int, double> leave() {
        LocalPushManager::initAFKLocalPushes();
        std::map<int, double> scheduled;
        for (const Notification& notification : services().notifications().scheduled())
            scheduled[notification.id] = notification.seconds;
        return scheduled;
    }
};

TEST_F(Reminders, TheyComeWhenAllLivesAreBack) {
    start();
    step(100'000);
    EXPECT_THAT(leave(), ElementsAre(Pair(CoreMobileManager::LIVES_ID, 2 * 1800 + 500)));
    player().setLife(5);
    EXPECT_THAT(leave(), IsEmpty());
}

TEST_F(Reminders, TheWheelsHaveTheirsToo) {
    start();
    player().setLife(5);
    CoreMobileManager::setWheelCanPush([] { return true; });
    CraftResources::init(Value::object(), parseJson(R"({"1": {"name": "Build1"}, "2": {"name": "Build2"}})"),
                         Value::object());
    CraftResources::getMines().at(0)->setTimeLeftToRestore(900);
    CraftResources::getMines().at(1)->setTimeLeftToRestore(300);
    EXPECT_THAT(leave(), ElementsAre(Pair(200, 86'400), Pair(CoreMobileManager::MINE_WHEEL_ID, 900)));
    LocalPushManager::cancelAFKLocalPushes();
    EXPECT_THAT(services().notifications().scheduled(), IsEmpty());
}

TEST_F(Reminders, TheSwitchCancelsThemAndIsRemembered) {
    start();
    leave();
    LocalPushManager::togglePushEnabled();
    EXPECT_THAT(services().notifications().scheduled(), IsEmpty());
    restart();
    start();
    EXPECT_THAT(leave(), IsEmpty());
    LocalPushManager::togglePushEnabled();
    EXPECT_EQ(leave().size(), 1u);
}

TEST_F(Reminders, ATestGroupGetsOnlyTheKindsThatItChose) {
    const auto startInGroup = [] {
        start();
        player().ab_test_mob = "2M";
        CoreMobileManager::setWheelCanPush([] { return true; });
    };
    startInGroup();
    EXPECT_THAT(leave(), IsEmpty());
    LocalPushManager::setSettings(Value::object({{"push_other", true}}));
    LocalPushManager::setSettings(Value::object({{"push_life", false}, {"dialog", true}}));
    step(0);

    restart();
    startInGroup();
    EXPECT_EQ(LocalPushManager::pushSettings(),
              parseJson(R"({"push_other": true, "push_life": false, "dialog": true})"));
    EXPECT_THAT(leave(), ElementsAre(Pair(200, 86'400)));
}

TEST_F(Reminders, ADeviceWithoutThemSchedulesNothing) {
    start(false);
    EXPECT_FALSE(LocalPushManager::initialized());
    EXPECT_THAT(leave(), IsEmpty());
}

TEST_F(Reminders, OnceTheyRunTheProbeTrustsTheDevice) {
    start();
    services().setFact("reachable", false);
    NetworkChecker::checkNetwork();
    step(100);
    EXPECT_THAT(http().log(), IsEmpty());
}

TEST_F(Reminders, APushTokenIsSentWithItsPlayerUntilTheServerHasBoth) {
    kit::Servers servers;
    const auto runWith = [&](const char* token, const char* player) {
        restart();
        servers.connect();
        servers.forgetCalls();
        ServerSettings::setConfig(servers.configuration());
        identifiers().gs_uid = player;
        kit::scriptServices(concat(R"({"notifications.registerPush": [{"ok": {"token": ")", token, "\"}}]}"));
        APN::subscribe();
        APN::subscribe();
        step(1000);
        EXPECT_THAT(Log::getLoggerData().log, testing::Not(testing::HasSubstr(token)));
        std::vector<int> statuses;
        for (const auto& call : servers.calls(kit::Service::PushTokens)) {
            statuses.push_back(call.status);
            EXPECT_EQ(call.fields["gs_uid"], player);
        }
        return statuses;
    };
    servers.fail(kit::Service::PushTokens, kit::Fault::ServerError, {.times = 1});
    EXPECT_THAT(runWith("t0k-1", "A"), ElementsAre(0));
    EXPECT_THAT(runWith("t0k-1", "A"), ElementsAre(200));
    EXPECT_THAT(runWith("t0k-1", "A"), IsEmpty());
    EXPECT_THAT(runWith("t0k-2", "A"), ElementsAre(200));
    EXPECT_THAT(runWith("t0k-2", "B"), ElementsAre(200));
}

} // namespace
