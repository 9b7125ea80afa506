#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/screen/DimensionManager.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "kit/Packs.h"
#include "ui/root/BackLoading.h"
#include "ui/root/PopupConnection.h"
#include "ui/root/Root3d.h"
#include "ui/root/ScreenShot.h"
#include "ui/root/Spinner.h"
#include "ui/view/GUIConstructor.h"

namespace {

using namespace game;

class TheRoot : public kit::EngineTest {
protected:
    TheRoot() : EngineTest(kit::withPacks({.backend = Backend::Offscreen, .scale = 0.25})) {
        DimensionManager::init();
        GUIConstructor::initialize(1080, 1920);
        Root3d::initTessel();
        Spinner::loadTexture();
        stepUntil(Spinner::isLoaded, 1000);
        root.add(map);
    }

    Root3d& root = Root3d::instance();
    Ref<Quad> map = make<Quad>(1080, 1920, 0x00FF00);
};

TEST_F(TheRoot, PassesItsChildrenOnAndStartsTheEngineWithEachContext) {
    EXPECT_THAT(root.children(), testing::ElementsAre(&Root3d::gameOrMapLayer(), &root.gameContainer()));
    EXPECT_THAT(stage().children(), testing::ElementsAre(&root, &Root3d::loaderLayer()));
    EXPECT_EQ(map->parent(), &root.gameContainer());
    root.remove(map);
    root.add(map);
    root.removeAt(0);
    EXPECT_EQ(map->parent(), nullptr);
    root.add(map);
    root.removeAll();
    EXPECT_EQ(std::pair(root.count(), root.gameContainer().count()), std::pair(2, 0));

    engine().stop();
    engine().loseContext();
    step(100);
    EXPECT_TRUE(engine().running());
}

TEST_F(TheRoot, HasOneSpinnerWhichStaysWhileItIsLocked) {
    const Sprite& layer = Root3d::loaderLayer();
    BackLoading::addSpinner(2, 0.1);
    EXPECT_EQ(stage().targetAt({540, 960}), layer.at(0));
    EXPECT_EQ(layer.alpha(), 0) << "a short wait does not flash";
    step(400);
    EXPECT_EQ(layer.alpha(), 1);
    BackLoading::removeSpinner();

    BackLoading::addSpinner(2, 0.1);
    BackLoading::addSpinner(1, 1);
    ASSERT_EQ(layer.count(), 2);
    EXPECT_EQ(layer.alpha(), 1);
    EXPECT_EQ(layer.at(0)->alpha(), 1);
    EXPECT_EQ(stage().targetAt({540, 960}), layer.at(0));

    const Sprite& spinner = *layer.at(1)->asSprite();
    step(500);
    EXPECT_EQ(spinner.position(), (Point{540, 960}));
    EXPECT_NEAR(spinner.at(0)->rotation(), -1.57, 0.1);
    EXPECT_NEAR(spinner.at(1)->rotation(), 1.57, 0.1);

    BackLoading::addSpinner(1, 0);
    EXPECT_EQ(stage().targetAt({540, 960}), map);

    root.setTouchable(false);
    BackLoading::removeSpinner();
    EXPECT_TRUE(BackLoading::checkBackLoading());
    root.setTouchable(true);
    BackLoading::removeSpinner();
    EXPECT_EQ(layer.count(), 0);
}

TEST_F(TheRoot, KeepsAStillOfTheScreenThatIsLeftUpToItsCorners) {
    int calls = 0;
    BackLoading::fadeBack([&] { ++calls; });
    EXPECT_EQ(calls, 0);

    BackLoading::setDefaultSource([this] { return map->onStage() ? map.get() : nullptr; });
    BackLoading::makeScreenshot();
    map->removeFromParent();
    BackLoading::makeScreenshot(); // of nothing: the first stays
    root.add(&BackLoading::backContainer());
    BackLoading::addToStage();
    BackLoading::onResize();
    EXPECT_EQ(stage().capture().pixel(135, 240), 0xFF00FF00);
    EXPECT_NEAR(BackLoading::backContainer().bounds().x, -10, 0.5);

    BackLoading::fadeBack([&] { ++calls; });
    EXPECT_EQ(std::pair(calls, BackLoading::backContainer().count()), std::pair(1, 0));
}

TEST_F(TheRoot, PhotographsWhatIsTooLargeForATextureAtALowerResolution) {
    map->setX(7000);
    const Ref<Image> image = ScreenShot::getBlurScreenShot(*map, 8192, 64);
    EXPECT_EQ(image->texture()->width(), 4096);
    EXPECT_EQ(image->width(), 8192);
    EXPECT_EQ(std::pair(map->x(), map->scale()), std::pair(7000.0, 1.0));

    map->removeFromParent();
    root.add(image);
    image->setX(-7000);
    EXPECT_EQ(stage().capture().pixel(100, 5), 0xFF00FF00);
}

TEST_F(TheRoot, ShowsOneToastAtATimeWhichNoQueueHearsOf) {
    int announced = 0;
    EventManager::add(ApplicationEvents::DIALOG_DISPOSE_COMPLETE, map, [&] { ++announced; });
    PopupConnection::show(false);
    step(700);
    PopupConnection::show(true);
    const Ref<PopupConnection> toast = PopupConnection::instance();
    EXPECT_TRUE(toast->node("ImageConnectionLost").visible());
    EXPECT_FALSE(toast->node("ImageConnectionRestored").visible());
    EXPECT_NEAR(toast->bounds().center().x, 540, 1);
    EXPECT_EQ(stage().targetAt({540, 1500}), map);

    step(2200);
    EXPECT_TRUE(PopupConnection::isShow());
    step(300);
    EXPECT_FALSE(PopupConnection::isShow() || toast->onStage());
    EXPECT_EQ(announced, 0);

    PopupConnection::show(true);
    step(700);
    EXPECT_TRUE(PopupConnection::instance()->node("ImageConnectionRestored").visible());
}

} // namespace
