#include "core/config/SharedObjectModel.h"
#include "core/util/Printable.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/io/Store.h"
#include "kit/EngineTest.h"
#include "state/CachedSharedManager.h"
#include "state/ServerClock.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"
#include "state/Xor64.h"

using namespace game;
using Stores = kit::EngineTest;

TEST(Scrambling, CountsUtf16UnitsAndKeepsNul) {
    // "a" meets its own key letter; the two halves of the emoji take "c" and "a"; so "z" meets "b".
    EXPECT_EQ(Xor64::xorText("aЖ😀z", "abc"), std::string("\0", 1) + "\u0474\U00027A61\x18");
    EXPECT_EQ(Xor64::encode("ab", "ab"), "AAA=");
    EXPECT_EQ(Xor64::decode("A A\nA=", "ab"), "ab");
}

TEST_F(Stores, KeepTheirFieldsForTheNextRunButNotInTheClear) {
    const Value name = "Мирель 😀";
    SharedManager::setSettings("as/no", Value::object({{"name", name}, {"gone", 1}}));
    SharedManager::setSetting("as/no", "gone", {});
    SharedObjectModel::setSetting("as/no", "plain", 2);
    restart();
    EXPECT_EQ(SharedManager::getSharedObjectData("as/no"), Value::object({{"name", name}}));
    EXPECT_EQ(SharedObjectModel::getSharedObjectData("as/no"), Value::object({{"plain", 2}}));
    SharedObjectModel::clear();
    restart();
    EXPECT_FALSE(SharedObjectModel::hasData("as/no", "plain"));
    EXPECT_TRUE(SharedManager::hasData("as/no", "name"));
    EXPECT_THAT(*files().readText(Store::open("as/no")->path()), testing::Not(testing::HasSubstr("name")));
}

TEST_F(Stores, ADefaultIsStoredOnlyWhenThereIsOne) {
    EXPECT_TRUE(SharedManager::getOrSetSettingByDefaultVal("s", "a").isNull());
    EXPECT_FALSE(SharedManager::hasData("s", "a"));
    EXPECT_EQ(SharedManager::getOrSetSettingByDefaultVal("s", "a", false), Value(false));
    EXPECT_EQ(SharedManager::getOrSetSettingByDefaultVal("s", "a", true), Value(false));
}

TEST_F(Stores, ClearingAllSparesWhatThisRunHasNotOpened) {
    SharedManager::setSetting("opened", "a", 1);
    SharedManager::setSetting("closed", "a", 1);
    restart();
    EXPECT_TRUE(SharedManager::hasData("opened", "a"));
    SharedManager::clear("ALL");
    EXPECT_FALSE(SharedManager::hasData("opened", "a"));
    EXPECT_TRUE(SharedManager::hasData("closed", "a"));
}

/// Each is what the file of a store may have become; the outer JSON of some is sound.
TEST_F(Stores, ADamagedOneGivesWhatItHeldBeforeAndIsKeptBesideIt) {
    const std::string path = ".stores/root/s.json";
    SharedManager::setSetting("s", "a", 1);
    SharedManager::setSetting("s", "a", 2);
    const std::string sound = *files().readText(path);
    const std::string foreign = writeJson(Value::object({{"data", Xor64::encode(R"({"a": 9})", "another")}}));
    int damaged = 0;
    for (const std::string& content :
         {std::string(), sound.substr(0, sound.size() / 2), std::string(sound.size(), '\0'),
          std::string(R"({"data":"rubbish"})"), std::string(R"({"data":""})"), foreign}) {
        SCOPED_TRACE(content);
        restart();
        ASSERT_TRUE(files().write(path, content));
        EXPECT_EQ(SharedManager::getSetting("s", "a"), 1);
        EXPECT_EQ(files().readText(concat(path, ".damaged", ++damaged)), content);
        SharedManager::setSetting("s", "a", 2);
        restart();
        EXPECT_EQ(SharedManager::getSetting("s", "a"), 2);
    }

    for (const char* file : {"", ".bak"})
        ASSERT_TRUE(files().write(path + file, foreign));
    restart();
    EXPECT_EQ(SharedManager::getSharedObjectData("s"), Value::object());
    EXPECT_EQ(files().readText(path + ".bak.damaged1"), foreign);
}

TEST_F(Stores, OneThatCannotBeOpenedDropsItsWrites) {
    SharedManager::setSetting("../outside", "a", 1);
    EXPECT_FALSE(SharedManager::hasData("../outside", "a"));
}

TEST_F(Stores, CachedWritesWaitATurnAndSpareDirectOnes) {
    CachedSharedManager::setSetting("s", "a", 1);
    CachedSharedManager::setData("s", Value::object({{"b", 2}}));
    SharedManager::setSetting("s", "direct", 3);
    EXPECT_EQ(CachedSharedManager::getSetting("s", "a"), Value(1));
    EXPECT_FALSE(SharedManager::hasData("s", "a"));
    step(0);
    EXPECT_EQ(SharedManager::getSharedObjectData("s"), Value::object({{"a", 1}, {"b", 2}, {"direct", 3}}));
}

TEST_F(Stores, AForcedCacheWritesThroughUntilTheNextTurn) {
    CachedSharedManager::setSetting("s", "before", 1);
    CachedSharedManager::forceFlushShared();
    CachedSharedManager::setSetting("s", "during", 1);
    EXPECT_TRUE(SharedManager::hasData("s", "during")); // no other turn may come
    step(0);
    CachedSharedManager::setSetting("s", "later", 1);
    EXPECT_THAT(SharedManager::getSharedObjectData("s").keys(), testing::ElementsAre("before", "during"));
}

TEST_F(Stores, TheServersTimeGoesOnInTheNextRun) {
    setWallClock(1'000'000'900);
    EXPECT_EQ(ServerClock::getUnixTime(), 1'000'000);
    ServerClock::setUnixTime(5000);
    EXPECT_EQ(ServerClock::getUnixTime(), 5000);
    step(0);
    restart();
    setWallClock(1'000'060'000);
    EXPECT_EQ(ServerClock::getUnixTime(), 5060);
}

TEST_F(Stores, OnlyAServerElsewhereKnowsMoreOfTheTimeThanTheDevice) {
    for (const bool isElsewhere : {false, true}) {
        serverSettings().MOBILE_BACKEND = isElsewhere ? "https://potions.example/mobile" : "http://127.0.0.1:80/mobile";
        setWallClock(1'000'000'000);
        ServerClock::setUnixTime(1'000'000);
        EXPECT_EQ(ServerClock::isCertain(), isElsewhere);
        setWallClock(wallMs() - 100'000);
        EXPECT_EQ(ServerClock::getUnixTime(), isElsewhere ? 1'000'000 : 999'900);
        setWallClock(wallMs() + 200'000);
        EXPECT_EQ(ServerClock::getUnixTime(), 1'000'100) << "the machine may have slept";
        EXPECT_FALSE(ServerClock::isCertain());
    }
}
