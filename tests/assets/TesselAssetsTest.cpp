#include "assets/TesselAssets.h"

#include "assets/HoldFrame.h"
#include "assets/LevelAssetNeeds.h"
#include "core/screen/DimensionManager.h"
#include "core/text/LangManager.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "kit/Outside.h"
#include "kit/Packs.h"
#include "kit/SmallArt.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::IsEmpty;

class Registry : public kit::EngineTest {
protected:
    explicit Registry(eng::Config config = {.backend = Backend::Null}) : EngineTest(config) {}
    static void writeAtlasPack(const std::string& name, const std::string& picture) {
        kit::putFile(TesselAssets::packPath(name),
                     kit::zipFile({{name + ".png", kit::pngFile(10, 10)},
                                   {name + ".xml", toBytes(kit::atlasXml(name + ".png", {picture}))},
                                   {name + ".json", toBytes(R"({"x": 101})")}}));
    }

    TesselAssets& registry = TesselAssets::instance();
    kit::LoggedErrors errors;
};

TEST_F(Registry, CallsBackOnlyAfterTheCallerHoldsItsManager) {
    std::vector<double> progress;
    std::vector<std::int64_t> completedInFrame;
    TesselAssets::loadNewAssets({"", "Missing"}, [&](double ratio) { progress.push_back(ratio); });
    TesselAssets::loadNewAssets({}, [&] { completedInFrame.push_back(engine().frameCount()); });
    step(0);
    EXPECT_THAT(progress, IsEmpty());
    step(1);
    EXPECT_THAT(progress, ElementsAre(1));
    EXPECT_THAT(completedInFrame, IsEmpty());
    step(100);
    EXPECT_THAT(completedInFrame, ElementsAre(1));
}

TEST_F(Registry, DropsTheCallbackOfACallerThatIsGone) {
    writeAtlasPack("A", "bell");
    for (const double goneAfterMs : {0, 3, 10}) {
        auto dialog = make<Object>();
        TesselAssets::loadNewAssets(
            {"A"}, [] { ADD_FAILURE(); }, dialog);
        step(goneAfterMs);
        dialog->dispose();
        stepFrames(3);
    }
}

TEST_F(Registry, LooksInTheLevelsPacksAfterItsOwnAndOnlyWhileTheLevelLasts) {
    writeAtlasPack("Level", "bell");
    registry.setLevelAssets(TesselAssets::loadNewAssets({"Level"}));
    step(50);
    EXPECT_EQ(registry.getImage("bell")->width(), 10);
    EXPECT_TRUE(registry.getAtlas("Level"));
    EXPECT_EQ(registry.getConfig("Level")["x"], 101);
    registry.getAssets().addTexture("bell", makeTexture(77, 1, 0));
    EXPECT_EQ(registry.getTexture("bell")->width(), 77);

    registry.setLevelAssets(nullptr);
    EXPECT_FALSE(registry.getAtlas("Level"));
    EXPECT_FALSE(registry.getSkin("ring"));
    EXPECT_TRUE(registry.getConfig("Level").isNone());
    EXPECT_EQ(registry.getImage("ring")->bounds(), (Rect{0, 0, 1, 1}));
    EXPECT_THAT(errors.lines, ElementsAre("[TesselAssets]::getConfig - Not found config: Level",
                                          "[TesselAssets] ::getImage image not found ring"));
}

TEST_F(Registry, LoadsItsStartOnceAndHalvesDocumentsForLowResolutionArt) {
    ASSERT_FALSE(DimensionManager::HD());
    writeAtlasPack("Crystalls", "gem");
    writeAtlasPack("CommonElements", "button");
    int completions = 0;
    registry.on(TesselAssetsEvent::ANIMATIONS_LOAD_COMPLETE, nullptr, [&] { ++completions; });
    registry.init();
    registry.load();
    registry.load();
    EXPECT_FALSE(registry.isAllAnimationsLoaded());
    step(50);

    EXPECT_EQ(completions, 1);
    EXPECT_EQ(registry.getConfig("Crystalls")["x"], 50.5);
    EXPECT_EQ(registry.getConfig("CommonElements")["x"], 101);
}

TEST_F(Registry, ScalesLengthsAtAnyDepthToHundredths) {
    const Value document = parseJson(R"({"y": -3, "sx": 4, "fadeInTime": 0.3,
                                         "list": [{"x": 0.03, "pX": -0.03, "pY": 5, "fadeInTime": 0.2}]})");
    TesselAssets::scaleJSON(document, 0.5);
    EXPECT_EQ(document, parseJson(R"({"y": -1.5, "sx": 4, "fadeInTime": 0,
                                      "list": [{"x": 0.02, "pX": -0.01, "pY": 2.5, "fadeInTime": 0.2}]})"));
}

TEST_F(Registry, HasNoJapaneseCaptions) {
    EXPECT_EQ(TesselAssets::getLocaleAtlasName("Locale"), "Locale_en");
    for (const auto& [language, name] : {std::pair{"ru", "Locale_ru"}, {"ja", "Locale_en"}}) {
        LangManager::addLangXML(parseXml("<texts/>"), language);
        LangManager::switchCurrentLang(language);
        EXPECT_EQ(TesselAssets::getLocaleAtlasName("Locale"), name);
    }
}

TEST_F(Registry, AnswersEveryWishForTheMapsDecayOnce) {
    std::string calls;
    // Without the pack, and again after that failure.
    registry.loadMapAnim([&] { calls += "a"; });
    kit::putFile("art/AnimDecayMap.zip", "damaged");
    registry.loadMapAnim([&] { calls += "b"; });
    step(50);
    EXPECT_EQ(calls, "ab");

    writeAtlasPack("AnimDecayMap", "thorn");
    registry.loadMapAnim([&] { calls += "c"; });
    registry.loadMapAnim([] { throw Error("one of them"); });
    registry.loadMapAnim([&] { calls += "d"; });
    EXPECT_EQ(calls, "ab");
    step(50);
    registry.loadMapAnim([&] { calls += "e"; });
    EXPECT_EQ(calls, "abcde");
    EXPECT_THAT(errors.lines.back(), HasSubstr("[TesselAssets]::onAnimMapProgress"));
}

TEST_F(Registry, ListsTheLevelsPacksInOrderAndEachOnce) {
    const LevelAssetNeeds level{
        .boss = true,
        .doors = true,
        .fogs = true,
        .elementPacks = {"AnimBox", "AnimFogAll", "AnimBeehive", "", "BeeAnimation", "AnimBox"}};
    EXPECT_THAT(TesselAssets::addAssets(&level),
                ElementsAreArray({"WitchMagic", "WitchSplash", "AnimWitchField", "MagicFlyExplosionsSpiralButtonsAnim",
                                  "DoorsEffect", "AnimFogAll", "AnimBox", "AnimBeehive", "BeeAnimation",
                                  "AnimBottlesLTCollectedNumbers", "AnimMatchL", "Boosters", "AnimMatch",
                                  "AnimSuperBottleMatch45", "AnimBottlesGradation", "AnimBottlesSmoke"}));
    EXPECT_THAT(TesselAssets::addAssets(nullptr), IsEmpty());
}

TEST_F(Registry, HeldCallsComeAtTheirFrameAndKeepTheirErrors) {
    std::vector<std::int64_t> frames;
    for (const int count : {4, 0, 1})
        holdFrame([&] { frames.push_back(engine().frameCount()); }, count);
    holdFrame([] { throw Error("late"); }, 2);
    stepFrames(10);
    EXPECT_THAT(frames, ElementsAre(1, 1, 4));
    EXPECT_THAT(errors.lines, ElementsAre(testing::AllOf(HasSubstr("Error Call Callback"), HasSubstr("Added From"))));
}

class ShippedPacks : public Registry {
protected:
    ShippedPacks() : Registry(kit::withPacks()) { DimensionManager::init(); }
};

TEST_F(ShippedPacks, StartTheGameWithoutAnError) {
    bool configured = false;
    registry.on(TesselAssetsEvent::ANIMATIONS_LOAD_COMPLETE, nullptr,
                [&] { registry.loadConfig([&] { configured = true; }); });
    registry.init();
    registry.load();
    ASSERT_TRUE(stepUntil([&] { return configured; }, 1000));
    kit::loadPacks(packsOf(LevelAssetNeeds::everything()));

    EXPECT_TRUE(registry.getSound("click"));
    EXPECT_TRUE(registry.getLanguage("jp"));
    EXPECT_TRUE(registry.getConfig("levels_android").has("1001"));
    EXPECT_TRUE(registry.getAtlas(TesselAtlas::ATLAS_BOSS_ANIMATION));
    EXPECT_THAT(errors.lines, IsEmpty());
}

TEST_F(ShippedPacks, GiveWayToTheSamePackInTheStorage) {
    kit::putFile("config/config.zip", kit::zipFile({{"config/boosters.json", toBytes(R"({"updated": true})")}}));
    kit::loadConfigPacks();
    EXPECT_THAT(registry.getAssets().getObjectNames(), ElementsAre("boosters"));
    EXPECT_TRUE(registry.getLanguage("en"));
}

TEST_F(ShippedPacks, TakeThePlaceOfADamagedOneInTheStorage) {
    const std::string path = "config/config.zip";
    const Bytes pack = *files().read(path, Root::Install);
    Bytes flipped = pack;
    flipped[pack.size() / 2] ^= 1;
    for (const Bytes& damaged : {Bytes(), Bytes(pack.begin(), pack.end() - 1000), Bytes(pack.size()), flipped}) {
        kit::putFile(path, damaged);
        const auto assets = make<AssetManagerZip>();
        assets->enqueue(path);
        assets->loadQueue([](double) {});
        EXPECT_TRUE(stepUntil([&] { return !assets->isLoading(); }, 1000));
        EXPECT_TRUE(assets->getObject("levels_android").has("1001"));
        EXPECT_TRUE(assets->getObject("boosters").isObject());
        EXPECT_FALSE(files().exists(path));
    }
}

} // namespace
} // namespace game
