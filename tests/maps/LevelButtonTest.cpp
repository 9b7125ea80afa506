#include "MapTest.h"
#include "assets/AssetManagerZip.h"
#include "engine/display/Glow.h"
#include "engine/display/QuadBatch.h"
#include "maps/common/LevelStars.h"
#include "maps/common/MapLevelPool.h"
#include "maps/common/MicroField.h"
#include "maps/common/PreviewLevelManager.h"
#include "player/model/UserBoosters.h"

namespace game {
namespace {

using LevelButton = MapTest;

TEST_F(LevelButton, LooksAsItsKindAndThePlayersProgressHaveIt) {
    arriveAt(1015, Value::object({{"level", 2}}));
    const struct {
        const char* id;
        bool open;
        const char* picture;
    } cases[] = {
        {"portal", true, "point_freeStep_passed"}, {"1015", true, "point_boss_passed"},
        {"1009", true, "point_time_passed"},       {"1022", false, "point_ingredient_not_passed"},
        {"1003", true, "point_sprint_passed"},     {"2", true, "point_freeStep_passed"},
    };
    for (const auto& [id, open, picture] : cases) {
        const Ref<MapLevel> made = MapLevelPool::getButton(id, {}, nullptr, map().assets());
        EXPECT_EQ(made->enabled(), open) << id;
        EXPECT_EQ(made->upTexture()->source(), map().assets()->getTexture(picture)->source()) << id;
    }
}

TEST_F(LevelButton, FollowsTheRecordsAndBlinksOnceAtATime) {
    arriveAt(1008);
    step(5000);
    UserLevels::addLevelWin(1006, 900, 5);
    EXPECT_EQ(button(1006)->stars()->count(), 3);

    const Sprite& layer = *button(1008)->parent();
    const int before = layer.count();
    button(1008)->blink();
    button(1008)->blink();
    step(420);
    EXPECT_EQ(layer.count(), before + 5);
}

TEST_F(LevelButton, GlowsInTheColourOfItsKindUntilItIsReleased) {
    arriveAt(1015);
    const auto glowOf = [](int level) -> const Glow& { return dynamic_cast<const Glow&>(*button(level)->filter()); };
    for (const auto& [level, color] : {std::pair{1015, 0xF01E22u}, {1009, 0x89E10Fu}}) {
        button(level)->startGlowEffect();
        step(350);
        EXPECT_EQ(glowOf(level).color(), color);
        EXPECT_EQ(glowOf(level).blurX(), 5);
        button(level)->endGlowEffect();
        step(450);
        EXPECT_EQ(glowOf(level).blurX(), 0);
    }
}

TEST_F(LevelButton, ItsPreviewShowsTheBoardAndDimsTheChipThatIsInTheWay) {
    arriveAt(1008);
    DisplayObject& chip = kit::node("mapMyAvatar");
    for (const auto end : {PreviewLevelManager::hide, PreviewLevelManager::destruct}) {
        PreviewLevelManager::show(button(1008), map(), button(1008), &chip);
        step(400);
        EXPECT_EQ(chip.alpha(), 0.2);
        EXPECT_EQ(kit::node("PreviewLevel").position(), button(1008)->position() - (Point{0, 23}));
        end();
        step(400);
        EXPECT_EQ(chip.alpha(), 1);
        EXPECT_FALSE(kit::findNode("PreviewLevel"));
    }

    GroundMap ground{};
    ground[0] = {CELL_SIMPLE, CELL_DROP_DOWN, CELL_FLYING, CELL_WHITE, CELL_CLOUD};
    EXPECT_EQ(MicroField::getThePictureLevel(ground).count(), 3);
    EXPECT_EQ(MicroField::getWidth(), 98);
}

TEST_F(LevelButton, ThePlayersChipWearsTheStickerWhileTheSubscriptionRuns) {
    arriveAt(1008);
    EXPECT_FALSE(seen("mapMyAvatar/Vip"));
    UserBoosters::addToBooster(110, 1, 3600);
    step(100);
    EXPECT_TRUE(seen("mapMyAvatar/Vip"));
}

} // namespace
} // namespace game
