/*
 * Advances effects frame by frame, checks the transform, alpha or filter of the object they work
 * on at set moments, and sees that nothing stays behind when they end. Six frames make 0.1 seconds
 * here. Effects run on their own once started, so tests keep hold of the target and read the
 * result from it.
 */
#include "assets/TesselAssets.h"
#include "engine/display/ColorMatrix.h"
#include "engine/display/Glow.h"
#include "engine/display/Stage.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"
#include "kit/SmallArt.h"
#include "ui/RunningLevel.h"
#include "ui/effects/AttractionAnimation.h"
#include "ui/effects/BlinkingObjectEffect.h"
#include "ui/effects/BoosterDiscoveryEffect.h"
#include "ui/effects/PivotPoint.h"
#include "ui/effects/ScreenShaker.h"

namespace game {
namespace {

using testing::ElementsAre;

class Effects : public kit::EngineTest {
protected:
    static void loadRay() {
        TesselAssets::instance().getAssets().addTextureAtlas("CommonElements", kit::makeAtlas({"LightRay"}));
    }
};

TEST_F(Effects, MovingThePivotLeavesThePictureInPlace) {
    const auto quad = make<Quad>(40, 20);
    quad->setScaleX(2);
    quad->setScaleY(-3);
    quad->setPivot(1, 1);
    const Rect place = quad->bounds();
    // The position has to make up for the moved pivot: (20 - 1) * 2 = 38 across and (10 - 1) * -3
    // = -27 down, so the bounds stay at (-2, -57), 80 by 60.
    PivotPoint::center(quad);
    EXPECT_EQ((Point{quad->pivotX(), quad->pivotY()}), (Point{20, 10}));
    EXPECT_EQ(quad->bounds(), place);
    PivotPoint::reset(quad);
    EXPECT_EQ(quad->bounds(), place);
}

TEST_F(Effects, RaysFadeInTurnAndGoAfterTheirFadeOut) {
    loadRay();
    const auto rays = make<MagicRays>();
    stage().add(rays);
    rays->setStrength(0.3);
    rays->show();
    rays->start();
    stepFrames(360);
    EXPECT_DOUBLE_EQ(rays->alpha(), 0.3);
    EXPECT_NEAR(rays->at(1)->alpha(), 0.854, 0.001);
    EXPECT_NEAR(rays->at(1)->scale(), 1.146, 0.001);

    rays->hide();
    // The fade out takes 30 frames and then removes the rays; a later show leaves them invisible.
    stepFrames(29);
    EXPECT_TRUE(rays->onStage());
    stepFrames(1);
    EXPECT_FALSE(rays->onStage());
    rays->show();
    EXPECT_FALSE(rays->visible());
}

TEST_F(Effects, ADiscoveredBoosterPulsesFromItsStartToItsDestruction) {
    loadRay();
    const auto effect = make<BoosterDiscoveryEffect>(make<Image>(makeTexture(50, 50, 0)), false);
    // Held by the test, so that it can still be asked about its tweens after destroy has emptied
    // the effect.
    const Ref<DisplayObject> icon = effect->at(1);
    stepFrames(60);
    EXPECT_FALSE(effect->at(0)->visible());
    effect->playAnimation();
    stepFrames(180);
    EXPECT_NEAR(icon->scale(), 1.5, 1e-6);
    EXPECT_NEAR(icon->rotation(), PI / 18, 1e-6);
    effect->destroy();
    EXPECT_EQ(effect->count(), 0);
    EXPECT_FALSE(scheduler().hasTweens(icon));
}

TEST_F(Effects, AShakeSwellsAboutItsPointAndASecondOneStartsOver) {
    struct Level final : RunningLevel {
        void scaleCells(double scale) override { scales.push_back(scale); }
        std::vector<double> scales;
    } level;
    RunningLevel::install(&level);
    engine().createRoot([] { return make<Sprite>(); });
    step(0);
    const DisplayObject* screen = engine().root();

    ScreenShaker::getInstance().shake({100, 200});
    stepFrames(6);
    EXPECT_DOUBLE_EQ(screen->scale(), 1.1);
    EXPECT_NEAR((screen->toGlobal({100, 200}) - Point{100, 200}).length(), 0, 1e-9);
    stepFrames(3);
    // The second shake first puts the screen back to scale 1. The cells get 1.01 from each shake
    // but a single 1 at the end, since the first shake was cut short.
    ScreenShaker::getInstance().shake({500, 0}, 2);
    EXPECT_EQ(screen->scale(), 1);
    stepFrames(24);
    EXPECT_EQ(screen->toGlobal({7, 9}), (Point{7, 9}));
    EXPECT_THAT(level.scales, ElementsAre(1.01, 1.01, 1));
}

TEST_F(Effects, OverlappingFlashesBothEndAndGiveTheOriginalFilterBack) {
    for (const double secondFall : {0.1, 5.0}) {
        const auto bar = make<Quad>(10, 10);
        const auto glow = make<Glow>(0xFF0000);
        bar->setFilter(glow);
        int ends = 0;
        const OnComplete count([&] { ++ends; }, nullptr);

        make<BlinkingObjectEffect>(bar, count, 0.1, 2);
        stepFrames(6);
        EXPECT_DOUBLE_EQ(dynamic_cast<ColorMatrix&>(*bar->filter()).rows()[0][3], 1);
        // This flash starts while the bar carries the matrix of the first, yet both must lead back
        // to glow. The first ends at 2.1 s. At 3.1 s a second fall of 0.1 is long over, but one of
        // 5 lasts until 5.2 s, so a matrix is still on; at 6.1 s both are done.
        make<BlinkingObjectEffect>(bar, count, 0.1, secondFall);
        step(3000);
        EXPECT_EQ(bar->filter() == glow, secondFall < 2);
        step(3000);
        EXPECT_EQ(bar->filter(), glow);
        EXPECT_EQ(ends, 2);
    }
}

TEST_F(Effects, AFlashNeverDarkensItsTarget) {
    const auto bar = make<Quad>(10, 10);
    make<BlinkingObjectEffect>(bar, OnComplete(), 0.1, 2);
    // Runs until the flash takes its filter off. The filter has to be there right after the start,
    // or nothing would be checked.
    for (; bar->filter(); stepFrames(1))
        ASSERT_GE(dynamic_cast<ColorMatrix&>(*bar->filter()).rows()[0][3], 0);
}

TEST_F(Effects, AnAttractionLiesOverItsControlWhileThatIsSeen) {
    const auto control = make<Quad>(100, 40);
    control->setPosition(30, 50);
    const auto attraction = make<AttractionAnimation>(control);
    attraction->play();
    stage().add(control);
    stepFrames(1);
    EXPECT_EQ(attraction->bounds(), control->bounds());
    EXPECT_TRUE(stepUntil([&] { return attraction->width() > 119; }, 8100));
    EXPECT_TRUE(stepUntil([&] { return attraction->width() == 100; }, 2000));

    control->setAlpha(0.5);
    // Being half transparent already counts as not seen.
    stepFrames(1);
    EXPECT_FALSE(attraction->visible());
    control->removeFromParent();
    EXPECT_EQ(stage().count(), 0);
}

} // namespace
} // namespace game
