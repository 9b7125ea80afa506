#include "rules/LevelArt.h"

#include "kit/EngineTest.h"
#include "kit/TextBoard.h"

namespace game {
namespace {

using LevelArt = kit::EngineTest;

TEST_F(LevelArt, IsLoadedForAllThatCanTurnUp) {
    const struct {
        const char* drawing;
        const char* entry;
        std::vector<std::string> packs;
    } cases[] = {
        {"r gS bL", "{}", {}},
        {"r",
         R"({"doors": [[0]], "ices": [[0]], "fogs": []})",
         {"MagicFlyExplosionsSpiralButtonsAnim", "DoorsEffect", "FrostVine"}},
        {"opener switcher", "{}", {"MagicFlyExplosionsSpiralButtonsAnim"}},
        {"doll r+chain2 cloud3 g+fog", "{}", {"AnimFogAll", "AnimVoodooDoll", "AnimFieldCloud", "GridAnimation"}},
        {"hive bee\n= r", "{}", {"AnimBeehive", "BeeAnimation"}},
        {"r",
         R"({"victory": {"126": 2}, "bombsConfig": {"maxBomb": 0, "quantity": 5}, "frogs": {"min": 1}})",
         {"AnimFrogs", "AnimAmuletAll"}},
        {"witch",
         R"({"elementsConfig": [{"id": 121, "x": 0, "y": 0, "141": 2, "116": 0}]})",
         {"AnimWitchVineGun", "AnimFlowers"}},
        // What only a gun, a generator or the chances bring in.
        {"witch",
         R"({"elementsConfig": [{"id": 121, "x": 0, "y": 0, "151": 1, "163": 1, "172": 1}]})",
         {"AnimWitchVineGun", "AnimLeafsTarget", "AnimCloudsAll", "AnimButterflyAll"}},
        {".+@chest .+@spirit .+dolls",
         R"({"elementsChances": {"1": 1, "2": 1, "124": 1, "84": 0}})",
         {"AnimAmuletAll", "AnimBox", "AnimSpirit", "AnimVoodooDoll"}},
    };
    const size_t always = packsOf({}).size();
    for (const auto& each : cases) {
        std::vector<std::string> packs = packsOf(assetNeedsOf(*kit::levelOf(each.drawing, each.entry)));
        packs.resize(packs.size() - always);
        EXPECT_EQ(packs, each.packs) << each.drawing << each.entry;
    }
}

} // namespace
} // namespace game
