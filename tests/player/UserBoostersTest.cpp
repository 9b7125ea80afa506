#include "player/model/UserBoosters.h"

#include "Listening.h"
#include "core/log/Log.h"
#include "kit/Player.h"
#include "player/saves/Saves.h"
#include "state/CurrentNetwork.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"

namespace game {
namespace {

using testing::ElementsAre, testing::IsEmpty;

struct OwnedItems : kit::PlayerTest {
    static std::map<int, int> saved(const std::string& network = "") {
        std::map<int, int> counts;
        for (const Value& entry : Saves::load(network, false)["user_boosters"].items())
            counts[entry["booster_id"].toInt()] = entry["count"].toInt();
        return counts;
    }
    using Counts = std::map<int, int>;
    static constexpr const char* OWN_SERVER = "http://127.0.0.1:8080/mobile";
};

TEST_F(OwnedItems, PacksCountAsTheirBoosterAndEveryChangeIsSavedBeforeItIsTold) {
    const auto changes = listenTo(UserBoosters::inst());
    Counts savedWhenTold;
    UserBoosters::inst().on(UserBoosters::CHANGE, changes, [&] { savedWhenTold = saved(); });
    UserBoosters::addToBooster(2, 3);
    UserBoosters::addToBooster(17, 1);
    UserBoosters::addToBooster(1, -5);
    EXPECT_EQ(savedWhenTold, (Counts{{18, 3}}));
    EXPECT_THAT(changes->takeIds(), ElementsAre(ElementsAre(18), ElementsAre(17), ElementsAre(17)));
    EXPECT_EQ(UserBoosters::getBooster(1)->count(), 0);
    EXPECT_FALSE(UserBoosters::hasBooster(17));
}

TEST_F(OwnedItems, TimeIsAddedOrReplacedAndPassesBetweenRuns) {
    UserBoosters::addToBooster(110, 5, 3600);
    EXPECT_EQ(UserBoosters::getCountById(110), 1);
    turnClock(60);
    UserBoosters::addToBooster(110, 1, 3600, true);
    EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 7140);
    UserBoosters::addToBooster(110, 1, 3600, false);
    step(0);
    restartWithPlayer();
    turnClock(600);
    EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 3000);
    turnClock(-500);
    EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 3000);
}

TEST_F(OwnedItems, ATimedOneStandsStillWhileTheClockIsBackAndSaysSoOnce) {
    UserBoosters::addToBooster(110, 1, 3600);
    int warnings = 0;
    Log::setWarnLog([&](Printables) { ++warnings; });
    for (const int setBacks : {1, 2}) {
        turnClock(-100);
        for (int reads = 0; reads < 3; ++reads)
            EXPECT_EQ(UserBoosters::getBooster(110)->timeLeftSec(), 3600);
        EXPECT_EQ(warnings, setBacks);
        turnClock(100);
        EXPECT_EQ(UserBoosters::getBooster(110)->timeLeftSec(), 3600);
    }
}

TEST_F(OwnedItems, AClockThatWasBackForDaysTakesNoTimeWhenItIsPutRight) {
    constexpr int HOUR = 3600;
    UserBoosters::addToBooster(110, 1, 48 * HOUR);
    for (const bool restarts : {true, false}) {
        SCOPED_TRACE(restarts);
        const int before = UserBoosters::getVIP()->timeLeftSec();
        const auto turnAndPlay = [&](int seconds) {
            turnClock(seconds);
            step(0);
            if (restarts)
                restartWithPlayer();
            UserBoosters::addToBooster(17, 1); // writes all
        };
        turnAndPlay(-72 * HOUR);
        EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), before);
        UserBoosters::addToBooster(110, 1, HOUR, true);
        turnAndPlay(73 * HOUR);
        ASSERT_TRUE(UserBoosters::getVIP());
        EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), before);
    }
}

TEST_F(OwnedItems, WhatWasStampedWithTheClockAheadGoesOnWhenAServerPutsItRight) {
    const std::int64_t now = ServerClock::getUnixTime();
    turnClock(50'000);
    UserBoosters::addToBooster(110, 1, 3600);
    ServerClock::setUnixTime(now);
    EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 3600);
    Saves::load();
    turnClock(600);
    EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 3000);
    EXPECT_EQ(UserBoosters::countExpires(Saves::load()["user_boosters"][0]), 3000);
}

TEST_F(OwnedItems, ADeviceThatPutsItsClockRightAfterAServerHasTakesNoTimeTwice) {
    const std::int64_t now = ServerClock::getUnixTime();
    turnClock(3 * 3600);
    UserBoosters::addToBooster(110, 1, 48 * 3600);
    ServerClock::setUnixTime(now);
    UserBoosters::addToBooster(17, 1); // writes all
    turnClock(-3 * 3600);
    UserBoosters::addToBooster(101, 1, 7200);
    ServerClock::setUnixTime(now);
    EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 48 * 3600);
    EXPECT_EQ(UserBoosters::getBooster(101)->timeLeftSec(), 7200);
}

TEST_F(OwnedItems, AStartWithTheClockBehindTakesNoTimeThoughTheMachinesOwnServerConfirmsIt) {
    constexpr int DAY = 86'400;
    UserBoosters::addToBooster(110, 1, 30 * DAY);
    for (const int days : {-3, 3, -400, 400}) {
        step(0);
        turnClock(days * DAY);
        restartWithPlayer();
        serverSettings().MOBILE_BACKEND = OWN_SERVER;
        ServerClock::setUnixTime(ServerClock::getLocalUnixTime());
        UserBoosters::addToBooster(17, 1); // writes all
        ASSERT_TRUE(UserBoosters::getVIP()) << days;
        EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 30 * DAY) << days;
    }
}

TEST_F(OwnedItems, WhatEndsByTheDevicesClockAloneComesBackWhenAServerElsewhereKnowsBetter) {
    const std::int64_t now = ServerClock::getUnixTime();
    UserBoosters::addToBooster(101, 1, 3600);
    step(0);
    turnClock(400 * 86'400);
    for (const char* server : {OWN_SERVER, "https://potions.example/mobile"}) {
        restartWithPlayer();
        EXPECT_FALSE(UserBoosters::hasBooster(101));
        serverSettings().MOBILE_BACKEND = server;
        ServerClock::setUnixTime(now + 600);
        step(1000);
    }
    EXPECT_NEAR(UserBoosters::getBooster(101)->timeLeftSec(), 3000, 3);
    EXPECT_EQ(saved(), (Counts{{101, 1}}));
}

TEST_F(OwnedItems, ATimedOneEndsByItself) {
    UserBoosters::addToBooster(101, 1, 3);
    const auto changes = listenTo(UserBoosters::inst());
    step(2000);
    EXPECT_THAT(changes->takeIds(), IsEmpty());
    step(1000);
    EXPECT_THAT(changes->takeIds(), ElementsAre(ElementsAre(101)));
    EXPECT_EQ(saved(), (Counts{{101, 0}}));
    EXPECT_FALSE(UserBoosters::needUpdate());
}

TEST_F(OwnedItems, WhatIsBoughtAsTheOldOneEndsIsNotLostWithIt) {
    UserBoosters::addToBooster(101, 1, 10);
    UserBoosters::addToBooster(113, 1, 10);
    turnClock(20);
    UserBoosters::addToBooster(101, 1, 100, true);
    UserBoosters::addToBooster(113, 1);
    step(2000);
    EXPECT_EQ(UserBoosters::getBooster(101)->timeLeftSec(), 98);
    EXPECT_EQ(saved(), (Counts{{101, 1}, {113, 1}}));
}

TEST_F(OwnedItems, AnEndedEntryNeverBringsItsItemBack) {
    const Value ended = json(R"([{"booster_id": 110, "count": 1, "expires": 0}])");
    for (int time = 0; time < 2; ++time) {
        UserBoosters::updateFromArray(ended);
        EXPECT_EQ(UserBoosters::getVIP(), nullptr);
        ended[0].set("date", ServerClock::getUnixTime() + 3600); // of a device whose clock is ahead of this one's
    }
}

TEST_F(OwnedItems, AListIsMergedReplacedOrMissing) {
    kit::givePlayer({.boosters = {{17, 5}, {19, 1}}});
    const Value reply = json(R"([null, {"booster_id": "17", "count": 2, "expires": -1}, {"count": 9},
                                 {"booster_id": 2, "count": 9}, {"booster_id": 30, "count": 4}])");
    UserBoosters::updateFromArray(reply);
    EXPECT_EQ(saved(), (Counts{{17, 2}, {30, 4}}));
    EXPECT_EQ(reply.size(), 5u);

    UserBoosters::updateFromArray("rubbish");
    EXPECT_EQ(UserBoosters::getCountById(30), 4);
    UserBoosters::updateFromArray(nullptr);
    EXPECT_THAT(saved(), IsEmpty());
    EXPECT_NE(UserBoosters::getBooster(19), nullptr);
    UserBoosters::updateFromArray(Value::list(), true);
    EXPECT_EQ(UserBoosters::getBooster(19), nullptr);
}

TEST_F(OwnedItems, AGiftBeforeThePlayerIsLoadedJoinsWhatTheSaveHolds) {
    kit::givePlayer({.boosters = {{17, 5}, {18, 1}}});
    step(0);
    restart();
    UserBoosters::addToBooster(17, 3);
    EXPECT_EQ(saved(), (Counts{{17, 8}, {18, 1}}));
}

TEST_F(OwnedItems, EachNetworkKeepsItsOwn) {
    kit::givePlayer({.boosters = {{17, 5}}});
    CurrentNetwork::setNetwork("fbm");
    kit::givePlayer({.boosters = {{18, 1}}});
    UserBoosters::addToBooster(18, 1);
    CurrentNetwork::setNetwork("no");
    kit::loadPlayer();
    EXPECT_EQ(saved("no"), (Counts{{17, 5}}));
    EXPECT_EQ(saved("fbm"), (Counts{{18, 2}}));
}

TEST_F(OwnedItems, AnEntryAgesButNeverGainsTime) {
    const std::int64_t now = ServerClock::getUnixTime();
    const struct {
        Value expires, date;
        int left;
    } cases[] = {{100, now - 30, 70}, {100, now - 300, 0}, {100, now + 30, 100},
                 {100, {}, 100},      {-1, now - 30, -1},  {{}, now, -1}};
    for (const auto& [expires, date, left] : cases)
        EXPECT_EQ(UserBoosters::countExpires(Value::object({{"expires", expires}, {"date", date}})), left);
}

TEST_F(OwnedItems, TheStrongestBossDamageCounts) {
    UserBoosters::addToVirtualBooster(6);
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 2);
    EXPECT_THAT(saved(), IsEmpty());
    UserBoosters::clearVirtualBooster();
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 0);
    UserBoosters::addToBooster(114, 1, 100);
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 1);
    UserBoosters::addToBooster(7, 1);
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 3);
}

} // namespace
} // namespace game
