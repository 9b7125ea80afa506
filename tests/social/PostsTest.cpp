#include "core/config/IpManager.h"
#include "core/text/LangManager.h"
#include "engine/formats/Xml.h"
#include "engine/net/Http.h"
#include "kit/EngineTest.h"
#include "kit/Outside.h"
#include "player/User.h"
#include "social/posts/AssistantLangManager.h"
#include "social/posts/WallPostImageType.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"

namespace {

using namespace game;

struct Posts : kit::EngineTest {
    Posts() {
        LangManager::addLangXML(parseXml("<text><one>1</one><few>2</few><many>5</many>"
                                         "<won>[He|She] won [his|her] level {0} [sic] [</won></text>"),
                                "en");
    }
};

TEST_F(Posts, ACountChoosesOneFewOrMany) {
    const std::map<std::string, std::vector<int>> counts = {
        {"1", {1, 21, 101}}, {"2", {2, 3, 4, 22, 104}}, {"5", {0, 5, 11, 12, 14, 111, 112, -1, -2}}};
    for (const auto& [form, all] : counts)
        for (const int count : all)
            EXPECT_EQ(AssistantLangManager::getForms(count, {"one", "few", "many"}), form) << count;

    // Where a token has no text, the later ones move up.
    EXPECT_EQ(AssistantLangManager::getForms(5, {"one", "few", "none"}), "1");
    EXPECT_EQ(AssistantLangManager::getForms(2, {"none", "few", "many"}, true), "many");
    EXPECT_EQ(AssistantLangManager::getForms(2, {"none"}), "");
}

TEST_F(Posts, ATextTakesTheFormOfItsSex) {
    constexpr std::array tags = {"won"};
    player().setLevel(12);
    EXPECT_EQ(AssistantLangManager::getRandomTextFrom(tags, "2", 7), "He won his level 7 [sic] [");
    EXPECT_EQ(AssistantLangManager::getRandomTextFrom(tags, ""), "She won her level 11 [sic] [");
}

TEST_F(Posts, TheTextFileFallsBackToEnglishOnce) {
    int ready = 0;
    GLOBAL_DISPATCHER().on(NetworkEvent::LANG_READY, nullptr, [&] { ++ready; });
    IpManager::setLangURL("http://texts.test/");
    AssistantLangManager::load("de");
    step(1000);
    EXPECT_EQ(http().log().size(), 2u);
    EXPECT_EQ(ready, 0);

    kit::serve("http://texts.test/de.xml", "<broken");
    kit::serve("http://texts.test/en.xml", "<all> <hello>Hi</hello> </all>");
    AssistantLangManager::load("de");
    step(1000);
    EXPECT_EQ(ready, 1);
    EXPECT_EQ(AssistantLangManager::loadedText("en", "hello"), "Hi");
}

TEST_F(Posts, APictureIsFoundByTheNameOfItsConstant) {
    EXPECT_EQ(WallPostImageType::byConstantName("COMPLETE_LOCATION_15"), &WallPostImageType::COMPLETE_LOCATION_15);
    EXPECT_EQ(WallPostImageType::byConstantName("COMPLETE_LOCATION_16"), nullptr);
}

} // namespace
