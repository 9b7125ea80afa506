#include "player/saves/Saves.h"

#include "Listening.h"
#include "core/log/Log.h"
#include "engine/time/Run.h"
#include "kit/Damage.h"
#include "kit/Player.h"
#include "kit/TemporaryFolder.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserLevels.h"
#include "player/saves/Revision.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "state/ServerClock.h"
#include "state/SharedManager.h"

namespace game {
namespace {

struct Save : kit::EngineTest {
    Save() { kit::loadCatalogs(); }

    static void saveUser(const Value& user, const std::string& network = "") {
        Saves::save(Value::object({{"user", user}}), network);
    }
    static Value onDisk(const std::string& network) { return SharedManager::getSharedObjectData("as/" + network); }
};

TEST_F(Save, TheFirstIsMadeFromTheConfigurationAndWrittenOnTheNextTurn) {
    Value user = Saves::load("", false)["user"];
    EXPECT_EQ(user["coins"], Value(50));
    EXPECT_EQ(user["life"], Value(5));
    EXPECT_EQ(user["register_time_sec"], Value(ServerClock::getUnixTime()));
    user.set("coins", 1); // the caller's own copy
    EXPECT_EQ(onDisk("no"), Value::object());
    step(0);
    EXPECT_EQ(onDisk("no")["user"]["coins"], Value(50));
}

TEST_F(Save, FieldsAreMergedAndInTheBackgroundWrittenAtOnce) {
    Saves::save(json(R"({"unknown": [1], "cheater": true})"));
    Saves::writeAllSaves();
    appState().deactivated = true;
    Saves::save(Value::object({{"gs_uid", "A"}, {"cheater", {}}}));
    EXPECT_THAT(onDisk("no").keys(), testing::UnorderedElementsAre("unknown", "gs_uid", "localUnixTime"));
}

TEST_F(Save, WhatBelongsTogetherIsOneWriteAlsoInTheBackground) {
    appState().deactivated = true;
    {
        const Saves::Together together;
        Saves::save(json(R"({"receipt": 1})"));
        EXPECT_EQ(onDisk("no"), Value::object());
        saveUser(Value::object({{"coins", 70}}));
    }
    EXPECT_EQ(onDisk("no")["receipt"], Value(1));
    EXPECT_EQ(onDisk("no")["user"]["coins"], Value(70));
}

TEST(SentSave, KeepsTheLivesOfAPlayerWhomNoCatalogKnowsYet) {
    const kit::TemporaryFolder folder;
    eng::Run run({.backend = Backend::Null, .storageDir = folder.path()});
    Saves::save(json(R"({"user": {"life": 5}})"));
    EXPECT_EQ(Revision::next()["revision"].size(), 1u);
    kit::loadCatalogs();
    EXPECT_EQ(Saves::load()["user"]["life"], 5);
}

TEST_F(Save, ANetworkWithoutOneTakesOverALowerOnes) {
    const struct {
        const char *previous, *current;
        std::vector<std::string> existing;
        const char* takenFrom; ///< none: a new one
        const char* newOneIn;
    } cases[] = {{"no", "fbm", {"no", "gpg"}, "no"},          {"gpg", "fbm", {"no", "gpg"}, "gpg"},
                 {"fbm", "gpg", {"no", "adv", "fbm"}, "adv"}, {"fbm", "gpg", {"no", "fbm"}, "no"},
                 {"fbm", "gpg", {"fbm"}, nullptr, "no"},      {"adv", "gpg", {"no"}, nullptr, "adv"},
                 {"fbm", "no", {"fbm"}, nullptr, "no"},       {"no", "vkm", {"no"}, nullptr, "vkm"}};
    for (const auto& [previous, current, existing, takenFrom, newOneIn] : cases) {
        SCOPED_TRACE(std::string(previous) + " to " + current);
        for (const char* network : {"no", "adv", "gpg", "fbm"})
            Saves::clearSave(network);
        for (const std::string& network : existing)
            saveUser(Value::object({{"user_id", network}}), network);
        CurrentNetwork::setNetwork(previous);
        CurrentNetwork::setNetwork(current);
        const Value expected = takenFrom ? takenFrom : "";
        EXPECT_EQ(Saves::load()["user"]["user_id"], expected);
        step(0);
        EXPECT_EQ(onDisk(current)["user"]["user_id"], expected);
        EXPECT_EQ(onDisk(takenFrom ? takenFrom : newOneIn)["user"]["user_id"], expected);
    }
}

TEST_F(Save, LivesComeBackByWholePeriods) {
    const std::int64_t now = ServerClock::getUnixTime();
    const struct {
        int life, ago;
        bool inLevel;
        int lifeThen, agoThen, countdown;
    } cases[] = {{2, 1799, false, 2, 1799, 1},   {2, 1800, false, 3, 0, 1800}, {2, 4000, false, 4, 400, 1400},
                 {2, 9000, false, 5, 0, 0},      {0, -1, false, 5, 0, 0},      {9, 10, false, 5, 0, 0},
                 {4, 4000, true, 4, 4000, 1400}, {2, 1900, true, 3, 100, 1700}};
    for (const auto& [life, ago, inLevel, lifeThen, agoThen, countdown] : cases) {
        SCOPED_TRACE(testing::Message() << life << " lives, " << ago << " s ago");
        screenState().screen = inLevel ? GAME_SCREEN : MIRELWORLD_SCREEN;
        saveUser(Value::object({{"life", life}, {"life_time", now - ago}}));
        player().setLife(life);
        const Value user = Saves::load()["user"];
        EXPECT_EQ(user["life"], lifeThen);
        EXPECT_EQ(user["max_life"], 5);
        EXPECT_EQ(user["life_time"], now - agoThen);
        EXPECT_EQ(user["my_time"], countdown);
        EXPECT_EQ(user["life_restored_sec"], countdown);
        EXPECT_EQ(player().life(), lifeThen);
        EXPECT_EQ(player().life_restored_sec(), countdown);
    }
}

TEST_F(Save, EachLifeThatComesBackStartsTheCountdownOfTheNext) {
    saveUser(Value::object({{"life", 1}, {"life_time", ServerClock::getUnixTime()}}));
    for (const int lives : {1, 2, 3}) {
        EXPECT_EQ(Saves::load()["user"]["life"], lives);
        EXPECT_EQ(player().lifeRestoreRemainingTime(), 1800);
        step(1800'000);
    }
}

TEST_F(Save, HasTheLivesThatThePlayerWasShownAlsoInALevel) {
    saveUser(Value::object({{"life", 4}, {"life_time", ServerClock::getUnixTime() - 3600}}));
    Saves::load("", false);
    EXPECT_EQ(player().life(), 5);
    screenState().screen = GAME_SCREEN;
    EXPECT_EQ(Saves::load()["user"]["life"], 5);
}

TEST_F(Save, AnotherNetworksLivesAreNotThePlayers) {
    saveUser(Value::object({{"life", 1}, {"life_time", ServerClock::getUnixTime()}}), "fbm");
    EXPECT_EQ(Saves::load("fbm")["user"]["my_time"], Value(1800));
    EXPECT_EQ(player().life(), 0);
    EXPECT_EQ(player().life_restored_sec(), 0);
}

TEST_F(Save, LoadingAgesBoostersAndKeepsTheLastOfEachResource) {
    const Value save = json(R"({"user": {}, "user_boosters": [{"expires": 600}, null],
                                "resources": [{"id": "1", "count": 1}, null, {"id": "2"}, null, {"id": 1, "count": 3}]})");
    save["user_boosters"][0].set("date", ServerClock::getUnixTime() - 100);
    Saves::save(save);
    Saves::load();
    EXPECT_EQ(Saves::load()["user_boosters"][0]["expires"], Value(500));
    EXPECT_EQ(Saves::load()["resources"], json(R"([null, {"id": "2"}, null, {"id": 1, "count": 3}])"));
}

TEST_F(Save, AClockTurnedBackTooFarLeavesAMarkAndOneLine) {
    int warnings = 0;
    Log::setWarnLog([&](Printables) { ++warnings; });
    Saves::load();
    turnClock(-300);
    EXPECT_FALSE(Saves::load().has("cheater"));
    EXPECT_EQ(warnings, 0);
    turnClock(-1);
    for (int loads = 0; loads < 3; ++loads)
        EXPECT_EQ(Saves::load()["cheater"], Value(true));
    EXPECT_EQ(warnings, 1);
}

TEST_F(Save, AnObjectAtAPathIsMadeOnlyWhenAskedAndThenBelongsToTheSave) {
    EXPECT_TRUE(Saves::getSaveObject("a.b", "", false).isNull());
    Saves::save(json(R"({"a": {"b": [], "c": 1}})"));
    Saves::getSaveObject("a.b").set("rolls", 2);
    EXPECT_EQ(Saves::load()["a"], json(R"({"b": {"rolls": 2}, "c": 1})"));
}

TEST_F(Save, ADamagedOneStillGivesAPlayerWhoCanGoOn) {
    Log::setEnabled(false);
    kit::givePlayer({.mirelLevel = 1003, .lives = 2, .boosters = {{17, 2}}});
    UserBoosters::addToBooster(110, 1, 500);
    const Value sound = Saves::load().set("resources", json(R"([{"id": "7", "count": 1}])"));
    RandomSource chance;
    for (int round = 0; round < 2000; ++round) {
        const Value save = sound.copy();
        for (int count = 0; count < 4; ++count)
            kit::damage(save, chance);
        Saves::save(save);
        replacePlayer();
        kit::loadPlayer();
        UserLevels::addLevelWin(1002, 10, 1);
        UserBoosters::addToBooster(17, 1);
        ASSERT_GE(player().mirel_level(), 1001) << writeJson(save);
        ASSERT_TRUE(UserBoosters::hasBooster(17)) << writeJson(save);
        ASSERT_THAT(player().life(), testing::AllOf(testing::Ge(0), testing::Le(5))) << writeJson(save);
        ASSERT_LE(Saves::load()["user"]["my_time"].toInt(), 1800);
    }
}

} // namespace
} // namespace game
