#include "core/config/CommonSettings.h"
#include "core/config/Config.h"
#include "core/config/IpManager.h"
#include "core/config/VersionGame.h"
#include "core/log/Log.h"
#include "engine/io/Files.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::HasSubstr, testing::MatchesRegex;
using namespace std::string_literals;
using Settings = kit::EngineTest;

constexpr const char* FILE = "keltora/settings.dat";

CommonSettings& common() {
    return CommonSettings::instance();
}

TEST_F(Settings, TheDeviceIdOutlivesALostOrDamagedFile) {
    EXPECT_EQ(common().getSetting("missing", 7), 7);
    EXPECT_FALSE(files().exists(FILE, Root::Documents));
    const std::string id = common().getUniqueDeviceID();
    const std::string content = "\0\x2F{\"uniqueId\":\""s + id + "\"}";
    EXPECT_THAT(id, MatchesRegex("[0-9a-f]{32}"));
    EXPECT_EQ(files().readText(FILE, Root::Documents), content);

    for (const std::string& damaged : {""s, "\0"s, "\xFF\xFF{\"uni"s, "\0\2[]"s}) {
        restart();
        damaged.empty() ? files().remove(FILE, Root::Documents) : files().write(FILE, damaged, Root::Documents);
        EXPECT_EQ(common().getSetting("uniqueId"), id);
        EXPECT_EQ(files().readText(FILE, Root::Documents), content);
    }

    restart();
    files().remove(FILE, Root::Documents);
    common().setSetting("other", 1);
    EXPECT_EQ(common().getSetting("uniqueId"), id);
}

TEST_F(Settings, TheCopyFillsGapsAndReplacesNothing) {
    common().setSetting("a", "old");
    common().setSetting("b", "only in the copy");
    common().setSetting("a", "elsewhere", "second.dat");
    restart();
    common().writeFile(FILE, Value::object({{"a", "new"}}));
    EXPECT_EQ(common().getSetting("b"), "only in the copy");
    EXPECT_EQ(common().getSetting("a"), "new");
    EXPECT_EQ(common().getSetting("a", nullptr, "second.dat"), "elsewhere");
}

TEST_F(Settings, WhatIsTooLargeLeavesTheFileAsItWas) {
    common().setSetting("a", 1);
    common().setSetting("large", std::string(70'000, 'x'));
    EXPECT_EQ(common().readFile(FILE), Value::object({{"a", 1}}));
    EXPECT_THAT(Log::getLoggerData().log, HasSubstr("CommonSettings :: writeFile"));
}

TEST_F(Settings, TheServerAddressIsFixedAtItsFirstUse) {
    IpManager::setURL_PREFIX("https:");
    Config::setSetting("HTTP_SERVER", "game.loc/");
    EXPECT_EQ(IpManager::langURL(), "https://game.loc/data/lang/");
    IpManager::setURL_PREFIX("http:");
    EXPECT_EQ(IpManager::imgURL(), "https://game.loc/data/image/");
    EXPECT_TRUE(IpManager::isLocal());
    restart();
    EXPECT_EQ(IpManager::serverURL(), "http://null");
}

TEST_F(Settings, VersionPartsArePaddedOnTheRight) {
    services().setFact("appVersion", "2.10.1234");
    services().setFact("appId", "com.keltora.potions");
    services().setFact("manufacturer", "Amazon Windows");
    EXPECT_EQ(VersionGame::doAntiCache("en.xml"), "en.xml?42001001234");
    EXPECT_EQ(VersionGame::doAntiCache("en.xml?a=1"), "en.xml?a=1&42001001234");
    EXPECT_EQ(VersionGame::getPlatform(), "win_potions");
}

} // namespace
} // namespace game
