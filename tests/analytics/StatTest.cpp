#include "analytics/Stat.h"
#include "analytics/KeltoStatWrapper.h"
#include "analytics/ReplayData.h"
#include "analytics/Statistic.h"
#include "analytics/transport/StatSender.h"
#include "core/log/Log.h"
#include "core/log/SimpleLogger.h"
#include "core/net/NetworkChecker.h"
#include "core/util/Texts.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "player/User.h"
#include "state/CurrentNetwork.h"
#include "state/LaunchVarsHelper.h"
#include "state/ScreenState.h"
#include "state/SharedManager.h"

namespace {

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

constexpr const char* OWN = "http://own.test/track";
constexpr const char* DELTA = "http://delta.test";
constexpr const char* PING = "http://ping.test/";

struct Analytics : kit::EngineTest {
    /// As the application does it.
    void start(const std::string& own = OWN, const std::string& delta = DELTA) {
        http().route(OWN, [this](const HttpCall& call) {
            if (answer.status == 200 && !answer.never)
                ownCalls.push_back(call);
            return answer;
        });
        http().route(DELTA, [this](const HttpCall& call) {
            if (answer.status == 200 && !answer.never)
                for (const Value& event : parseJson(call.body)["events"].items())
                    deltaEvents.push_back(event);
            return answer;
        });
        Stat::initMobileReferrer();
        Stat::initKeltoStat("555", "own-k3y", "", own);
        Stat::initDeltaDNA("delta-k3y", "nid", delta, "ANDROID");
        Stat::init();
        setOnline(true);
    }
    static void setOnline(bool online) {
        http().route(PING, HttpReply{.body = toBytes("pong"), .error = online ? 0 : 2});
        NetworkChecker::setPingURL(PING);
        NetworkChecker::checkNetwork();
        step(100);
    }
    void startAgain() {
        app().setBackground(true);
        step(0);
        restart();
        start();
    }

    std::vector<std::string> deltaNames() const {
        std::vector<std::string> names;
        for (const Value& event : deltaEvents)
            names.push_back(event["event"].toText());
        return names;
    }
    Value deltaParams(const std::string& name) const {
        for (const Value& event : deltaEvents)
            if (event["event"] == name)
                return event["params"];
        return {};
    }
    /// These fields of each call to the own service, with blanks between them.
    std::vector<std::string> own(const std::vector<std::string>& names) const {
        std::vector<std::string> lines;
        for (const HttpCall& call : ownCalls) {
            std::vector<std::string> values;
            for (const std::string& name : names)
                if (!call.field(name).empty())
                    values.push_back(call.field(name));
            lines.push_back(join(values, " "));
        }
        return lines;
    }
    static int requestsTo(std::string_view address) {
        return static_cast<int>(std::count_if(http().log().begin(), http().log().end(),
                                              [&](const HttpCall& call) { return call.url.starts_with(address); }));
    }
    static Value stored() { return SharedManager::getSharedObjectData(SharedManager::KEY_STAT_TRACKS); }

    HttpReply answer;
    std::vector<HttpCall> ownCalls;
    std::vector<Value> deltaEvents;
};

TEST_F(Analytics, AShortJourneyReadsAsItsStory) {
    kit::scriptServices(R"({"ids.referrer": [{"after": 500, "ok": "channel=forum&partner=p1&other=x"}]})");
    start();
    Stat::appInstall();
    step(1000);
    LaunchVarsHelper::init(Value::object({{"user_is_new", "1"}}));
    Stat::changeloadType();
    for (const double fraction : {0.5, 1.0, 1.0})
        Stat::setLoadProgress("assets", fraction);
    Stat::loadFinished();
    Stat::appLaunch();
    Stat::levelStartButtonClick(1001);
    step(700);
    Stat::levelStart(1001, "fruits", 20, true);
    ReplayData::incReplay(1001);
    Stat::levelRestart(1001, "fruits", 20, 0, true);
    step(40'000);
    Stat::boosterUsed(17);
    Stat::levelWin(1001, "fruits", 20, 3, true);
    Stat::userLevelUp(1002);
    Stat::sessionEnd();
    step(5000);

    EXPECT_THAT(deltaNames(),
                ElementsAre("install", "loadStep", "loadFinished", "gameStarted", "levelStart", "levelRestart",
                            "frameRate", "boosterUsed", "levelWin", "levelUp", "sessionEnded"));
    EXPECT_EQ(deltaParams("loadFinished")["loadType"], "INSTALL");
    EXPECT_EQ(deltaParams("gameStarted")["isInstall"], true);
    EXPECT_EQ(deltaParams("levelStart")["loadTimeMs"], 700);
    EXPECT_EQ(deltaParams("levelWin"), parseJson(R"({"level": 1001, "gameType": "fruits", "limit": 20, "left": 3,
                                                     "tutorial": true, "replays": 1, "seconds": 40})"));
    EXPECT_THAT(own({"event", "channel", "other", "level"}),
                ElementsAre("install forum", "launch forum", "levelStart 1001", "levelRestart 1001", "levelWin 1001",
                            "levelUp 1002"));
    EXPECT_EQ(ownCalls[0].method, "POST");
    EXPECT_EQ(ownCalls[1].method, "GET");
    EXPECT_EQ(ownCalls[1].field("app_key"), "own-k3y");
    EXPECT_THAT(Log::getLoggerData().log, Not(HasSubstr("k3y")));
    EXPECT_THAT(stored().keys(), IsEmpty());

    deltaEvents.clear();
    startAgain();
    Stat::appInstall();
    Stat::changeloadType();
    Stat::loadFinished();
    step(5000);
    EXPECT_THAT(deltaNames(), ElementsAre("loadFinished"));
    EXPECT_EQ(deltaParams("loadFinished")["loadType"], "UPDATE");
}

TEST_F(Analytics, TheOwnServiceGetsItsFieldsInTheirPlaces) {
    start();
    Stat::requestAsked("popup_level_prefail", "moves", {"1", "2"});
    Stat::feedPost(Stat::FROM_POPUP_WHEEL_OF_FORTUNE, 12, "77", "p9");
    Stat::unlockFeature("wheel", 0, "level_reached");
    Stat::buyCurrencyCancel();
    KeltoStatWrapper::trackCustomExtended("uni", "res_spend", 4, 40, "77",
                                          Value::object({{"add3", 7}, {"add4", nullptr}}));
    step(1000);
    EXPECT_THAT(own({"event", "type", "user_to_", "add", "add2", "add3", "add4", "post_id", "sort"}),
                ElementsAre("request request 1,2 ask moves popup_level_prefail 2", "post 77 fortune_wheel 12 p9",
                            "custom feature_unlock wheel 0 level_reached 1", "custom buy_hard_currency order_cancel 2",
                            "custom uni res_spend 4 7 40"));
}

TEST_F(Analytics, WithoutAddressesNothingIsQueuedAndNothingLeaves) {
    start(Stat::KELTO_STAT_URL(), Stat::STAT_DELTA_DNA_URL());
    Stat::appInstall();
    Stat::appLaunch();
    Stat::levelStart(1001, "fruits", 20, false);
    step(60'000);
    app().setBackground(true);
    step(100);
    EXPECT_EQ(requestsTo(""), requestsTo(PING));
    EXPECT_THAT(stored().keys(), IsEmpty());
}

TEST_F(Analytics, WhatHappenedOfflineArrivesInALaterRunOnceAndInOrder) {
    start();
    setOnline(false);
    for (int i = 1; i <= 1200; ++i)
        Stat::mapLoaded(i, "QW");
    Stat::levelContinuePaid("popup_boss_prefail");
    step(5000);
    EXPECT_EQ(requestsTo(DELTA) + requestsTo(OWN), 0);

    for (int run = 0; run < 2; ++run) {
        startAgain();
        step(5000);
    }
    ASSERT_THAT(deltaEvents, SizeIs(StatSender::MAX_RECORDS));
    for (size_t i = 0; i < deltaEvents.size(); ++i)
        ASSERT_EQ(deltaEvents[i]["params"]["mapLoadTime"], 201 + i);
    EXPECT_THAT(own({"type"}), ElementsAre("popup_boss_prefail"));
}

TEST_F(Analytics, AQueueThatOverflowsDuringARequestLosesOnlyWhatHasGoneOut) {
    answer.afterMs = 2000;
    start();
    Stat::mapLoaded(0, "QW");
    step(1500);
    for (int i = 1; i <= 1000; ++i)
        Stat::mapLoaded(i, "QW");
    step(60'000);
    EXPECT_THAT(deltaEvents, SizeIs(1001));
}

TEST_F(Analytics, ADeadAddressIsAskedRarelyAndLosesNothing) {
    for (const HttpReply& fault : {HttpReply{.never = true}, HttpReply{.status = 500}}) {
        restart();
        deltaEvents.clear();
        ownCalls.clear();
        answer = fault;
        start();
        for (int second = 0; second < 300; ++second) {
            Stat::userLevelUp(second);
            step(1000);
        }
        EXPECT_LE(requestsTo(OWN), 7);
        EXPECT_LE(requestsTo(DELTA), 7);
        EXPECT_THAT(writeJson(stored()), testing::AllOf(HasSubstr("levelUp"), Not(HasSubstr("k3y"))));

        answer = {};
        step(StatSender::LONGEST_RETRY_MS + StatSender::REQUEST_TIMEOUT_MS);
        EXPECT_THAT(deltaEvents, SizeIs(300));
        EXPECT_THAT(ownCalls, SizeIs(300));
    }
}

TEST_F(Analytics, TheQueueIsNotWrittenInTheMiddleOfALevel) {
    start();
    setOnline(false);
    screenState().screen = GAME_SCREEN;
    Stat::boosterUsed(17);
    step(100'000);
    EXPECT_THAT(stored().keys(), IsEmpty());
    screenState().screen = MIRELWORLD_SCREEN;
    step(30'000);
    EXPECT_THAT(stored().keys(), ElementsAre("DeltaDNA"));
}

TEST_F(Analytics, DamagedStoresAreOvercome) {
    SharedManager::setSettings(SharedManager::KEY_STAT_TRACKS,
                               parseJson(R"({"DeltaDNA": [1, null], "KeltoStat": "x"})"));
    SharedManager::setSetting(SharedManager::KEY_STAT, "lastPurchases", 5);
    start();
    Stat::paymentInAppComplete("wheel", 0, false);
    step(5000);
    EXPECT_THAT(deltaNames(), ElementsAre("payment"));
}

TEST_F(Analytics, ALongPauseBeginsANewSession) {
    start();
    for (const double pause : {119'999, 120'000}) {
        Stat::sessionEnd();
        step(pause);
        Stat::sessionStart();
    }
    step(5000);
    ASSERT_THAT(deltaNames(), ElementsAre("sessionEnded", "sessionEnded", "sessionStarted"));
    EXPECT_EQ(deltaEvents[0]["session"], deltaEvents[1]["session"]);
    EXPECT_NE(deltaEvents[1]["session"], deltaEvents[2]["session"]);
}

TEST_F(Analytics, APaymentKeepsItsTermsUntilItIsCredited) {
    start();
    Stat::paymentInAppStart("coins_pack_1", 0.99, "€", "popup_buy_coins");
    Stat::paymentInAppStart("wheel", 1.99, "USD", "popup_wheel");
    startAgain();
    Stat::paymentInAppComplete("wheel", 0, true);
    Stat::paymentInAppComplete("coins_pack_1", 25, false);
    step(1000);
    EXPECT_THAT(own({"event", "item", "coins", "price", "currency", "from"}),
                ElementsAre("payment coins_pack_1 25 0.99 EUR popup_buy_coins"));
}

TEST_F(Analytics, TheSocialNetworkHearsOnlyOfAPlayerWhoIsLoggedIn) {
    const auto appEvents = [] {
        return std::count_if(services().log().begin(), services().log().end(),
                             [](const ServiceCall& call) { return call.name == "social.event"; });
    };
    start();
    Stat::allowSharely();
    player().setCoins(0);
    Stat::socialConnect();
    EXPECT_EQ(appEvents(), 0);

    CurrentNetwork::setNetwork("fbm");
    player().setCoins(5);
    player().setCoins(0);
    EXPECT_EQ(appEvents(), 1);
    Stat::socialConnect();
    Stat::socialConnect();
    step(5000);
    EXPECT_THAT(deltaNames(), ElementsAre("socialConnect"));
}

TEST_F(Analytics, ReportingDrawsNoRandomNumber) {
    const double first = eng::random();
    restart();
    start();
    Stat::levelStart(1001, "fruits", 20, false);
    step(5000);
    EXPECT_EQ(eng::random(), first);
}

TEST_F(Analytics, ProgressIsLoggedOnlyWhenTheStartIsStuck) {
    std::vector<std::string> lines;
    SimpleLogger::overrideLogMethod("i", [&](Printables arguments) { lines.push_back(joined(arguments.subspan(1))); });
    Statistic::trackStatistic("preloaderProgress", 10);
    step(2000);
    Statistic::trackStatistic("preloaderProgress", 20);
    step(3000);
    Statistic::trackStatistic("preloaderProgress", 30);
    Statistic::trackStatistic("preloaderConfig");
    step(5000);
    EXPECT_THAT(lines, ElementsAre("preloaderProgress 20", "preloaderConfig 1"));
}

} // namespace
