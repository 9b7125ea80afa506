// Scrolling and zooming the first world's map, and leaving it.
#include "FirstMapTest.h"
#include "engine/input/Input.h"
#include "maps/hud/MapMediator.h"
#include "server/ConnectionState.h"
#include "shell/Language.h"
#include "showroom/Inspection.h"
#include "state/SharedManager.h"

namespace game {
namespace {

class FirstMapMoving : public FirstMapTest {
protected:
    /// With Ctrl and the mouse: from so far below the middle of the screen to so far.
    static void pinch(double from, double to, int steps = 10) {
        input().setPinching(true);
        input().down(0, 540, 960 + from);
        stepFrames(1);
        for (int done = 1; done <= steps; ++done) {
            input().move(0, 540, 960 + from + (to - from) * done / steps);
            stepFrames(1);
        }
        input().up(0);
        stepFrames(1);
        input().setPinching(false);
    }

    static double storedScale() {
        return SharedManager::getSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_MAP_SCALE).toNumber();
    }

    static bool arrivesInMirelsWorld() {
        return stepUntil([] { return screenState().isMirelWorld() && Display::isMapReady(); }, 2000);
    }
};

TEST_F(FirstMapMoving, FollowsTheFingerAndStopsAtTheEdgesOfItsArt) {
    arriveOnLevel(20);
    const Point start = map().position();
    kit::press({300, 700});
    kit::moveTo({300, 708});
    EXPECT_FALSE(map().mapIsMoved());
    kit::moveTo({300, 719});
    EXPECT_TRUE(map().mapIsMoved());
    kit::release();
    step(1000);
    EXPECT_FALSE(map().mapIsMoved());
    EXPECT_EQ(map().position(), start + (Point{0, 19}));

    scroll(12'000, 250);
    kit::drag({100, 900}, {1000, 900});
    EXPECT_EQ(map().position(), (Point{0, 4 * 2000 * 1.3}));
    scroll(-14'000, 250);
    kit::drag({1000, 900}, {100, 900});
    EXPECT_EQ(map().position(), (Point{1080 - 1200 * 1.3, 1920 - 2000 * 1.3}));
}

TEST_F(FirstMapMoving, NearTheHomeTheHudOffersAGlideBackToThePlayer) {
    arriveOnLevel(20);
    const Point start = map().position();
    EXPECT_FALSE(seen("BtnPoint"));
    scroll(-7000, 250);
    ASSERT_EQ(MapMediator::currentState(), MapMediator::STATE_TO_LEVEL);
    kit::tap("BtnPoint");
    ASSERT_TRUE(stepUntil([] { return map().isDragging(); }, 1000));
    ASSERT_TRUE(stepUntil([] { return !map().isDragging(); }, 1000));
    EXPECT_EQ(map().position(), start);
    EXPECT_TRUE(seen("BtnHome"));
}

TEST_F(FirstMapMoving, ZoomsAboutTheFingersWithinItsLimitsAndRemembersTheZoom) {
    arriveOnLevel(220);
    const Point held = map().toLocal({540, 960});
    pinch(300, 390);
    EXPECT_NEAR(map().scale(), 1.69, 1e-6);
    EXPECT_LT((map().toGlobal(held) - Point{540, 960}).length(), 3);
    EXPECT_EQ(map().pivotY(), 0);

    pinch(300, 390, 1); // to 2.197
    EXPECT_NEAR(storedScale(), 1.69, 1e-6);
    pinch(600, 100, 50);
    EXPECT_GT(map().scale(), 1);
    EXPECT_LT(map().scale(), 1.05);
    EXPECT_FALSE(DialogManager::isDialogs());

    const double left = map().scale();
    screenState().mapScale = 1.3;
    visit(220);
    EXPECT_EQ(map().scale(), left);
}

TEST_F(FirstMapMoving, AnotherScreenSizeKeepsTheLevelInViewUntilThePlayerLooksElsewhere) {
    arriveOnLevel(20);
    stage().setSize(1080, 1400);
    stepFrames(2);
    EXPECT_NEAR(onScreen(20).y, 700, button(20).imageHeight());

    scroll(1000, 250);
    const Point dragged = map().position();
    stage().setSize(1080, 1920);
    stepFrames(2);
    EXPECT_EQ(map().position(), dragged);
}

TEST_F(FirstMapMoving, ShorterThanTheScreenItLiesAtOneOfItsEdges) {
    arriveOnLevel(20);
    stage().setSize(1080, 14'000);
    stepFrames(2);
    kit::press({540, 6000});
    kit::moveTo({540, 8000});
    EXPECT_EQ(map().position().y, 4 * 2000 * 1.3);
    kit::moveTo({540, 7900});
    EXPECT_EQ(map().position().y, 14'000 - 2000 * 1.3);
    kit::release();
}

TEST_F(FirstMapMoving, ATutorialCanHoldItStill) {
    arriveOnLevel(20);
    const Point start = map().position();
    map().setMapFreeze(true);
    scroll(300);
    map().goToHome();
    step(1000);
    EXPECT_EQ(map().position(), start);
}

TEST_F(FirstMapMoving, FrozenItTakesNoTouchesUntilAFailedRequestThawsIt) {
    arriveOnLevel(20);
    const Point start = map().position();
    Map::freezeMap();
    scroll(300);
    EXPECT_EQ(map().position(), start);
    connectionState().unfreezeMap();
    EXPECT_FALSE(map().flattened());
    scroll(300);
    EXPECT_EQ(map().position(), start + (Point{0, 300}));
}

TEST_F(FirstMapMoving, ATapOnEitherPortalLeadsToMirelsWorldAndNoDragOrZoom) {
    arriveAt(1008);
    for (const auto& [level, near] : {std::pair{46, 55}, {226, 235}}) {
        visit(level);
        map().showLevel(near);
        kit::drag({540, 900}, {540, 1200});
        const Point gate = kit::Spot("portalQuad").point;
        kit::drag(gate, gate + Point{0, 31}, 0.2);
        pinchOn(gate + Point{0, 31});
        ASSERT_EQ(screenState().screen, MAIN_SCREEN);
        kit::tap("portalQuad");
        kit::tap("portalQuad");
        EXPECT_TRUE(arrivesInMirelsWorld());
        step(1000);
        EXPECT_TRUE(screenState().isMirelWorld());
    }
}

TEST_F(FirstMapMoving, ThePortalsButtonLeadsThereEvenAfterADrag) {
    arriveOnLevel(55);
    const std::string name = LangManager::get("qw_btn");
    pinchOn(name);
    ASSERT_EQ(screenState().screen, MAIN_SCREEN);
    Language::changeLanguage(LangManager::RU);
    EXPECT_THAT(Inspection::textsOf(map()), testing::Contains(LangManager::get("qw_btn")));
    const Point button = kit::Spot(name).point;
    kit::drag(button, button + Point{0, 300});
    EXPECT_TRUE(arrivesInMirelsWorld());
}

} // namespace
} // namespace game
