#include "core/log/Log.h"
#include "device/notifications/CoreMobileManager.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/services/Notifications.h"
#include "engine/services/Services.h"
#include "kit/GameTest.h"
#include "kit/Outside.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"

namespace game {
namespace {

using namespace testing;
using eng::Value;

struct Reports : kit::GameTest {
    /// One run, from the start to leaving, as the statistics hear of it.
    std::vector<std::string> visit(const std::function<void()>& play = [] {}) {
        std::vector<std::string> events;
        servers.settings().configuration.set("delta_dna_url", "http://delta.test").set("delta_dna_key", "k3y");
        http().route("http://delta.test", [&](const HttpCall& call) {
            for (const Value& event : parseJson(call.body)["events"].items())
                if (const std::string name = event["event"].toText();
                    name != "loadStep" && !event["params"].has("ingameLoadType") && name != "mapLoaded")
                    events.push_back(name);
            return HttpReply{};
        });
        EXPECT_TRUE(start({.user = Value::object({{"mirel_level", 1003}})}) && kit::stepToFirstScreen());
        play();
        step(40'000);
        app().setBackground(true);
        step(5000);
        EXPECT_THAT(Log::getLoggerData().log, Not(HasSubstr("k3y")));
        restart();
        return events;
    }
};

TEST_F(Reports, TheInstallationIsToldOnceAndEveryVisitWhole) {
    EXPECT_THAT(visit(), ElementsAre("install", "loadFinished", "gameStarted", "frameRate", "sessionEnded"));
    EXPECT_THAT(visit(), ElementsAre("loadFinished", "gameStarted", "frameRate", "sessionEnded"));
}

TEST_F(Reports, ANewLevelIsToldOnceHoweverOftenThePlayerIsUpdated) {
    const auto advance = [] {
        for (const int level : {1003, 1004, 1004}) {
            const Value user = Saves::load("", false)["user"].set("mirel_level", level);
            Connection::processResponseObject(Value::object({{"user", user}}), true);
            step(100);
        }
    };
    EXPECT_THAT(visit(advance), Contains("levelUp").Times(1));
}

TEST_F(Reports, LeavingWithFewLivesSchedulesAReminderAndReturningCancelsIt) {
    kit::scriptServices(R"({"notifications.supported": [{"ok": true}]})");
    ASSERT_TRUE(start({.user = Value::object({{"mirel_level", 1003}, {"life", 3}, {"life_time", wallMs() / 1000}})}) &&
                kit::stepToFirstScreen());
    app().setBackground(true);
    step(100);
    EXPECT_THAT(services().notifications().scheduled(),
                ElementsAre(AllOf(Field(&Notification::id, CoreMobileManager::LIVES_ID),
                                  Field(&Notification::seconds, DoubleNear(3600, 60)),
                                  Field(&Notification::text, StartsWith("All your lives")))));
    app().setBackground(false);
    step(100);
    EXPECT_THAT(services().notifications().scheduled(), IsEmpty());
}

TEST_F(Reports, TheRegistrationForPushMessagesNamesAPlayerWhoWasNotYetKnownAtTheLaunch) {
    kit::scriptServices(R"({"games.signIn": [{"after": 1000, "ok": {"id": "G"}}],
                            "notifications.registerPush": [{"ok": {"token": "t"}}]})");
    ASSERT_TRUE(start() && kit::stepToFirstScreen());
    step(1000);
    const auto calls = servers.calls(kit::Service::PushTokens);
    ASSERT_EQ(calls.size(), 1u);
    EXPECT_EQ(calls[0].fields["gs_uid"], "G");
}

} // namespace
} // namespace game
