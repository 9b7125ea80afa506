/*
 * Checks the loading screen of a start: its percentage, its layout on several screen heights and
 * its fade. show() silences the ping before the launch, which holds the start on this screen while
 * a test works on the panel directly.
 */
#include "app/boot/MenuPanel.h"
#include "engine/text/TextField.h"
#include "kit/GameTest.h"
#include "kit/Gestures.h"
#include "kit/Pictures.h"
#include "shell/Display.h"

namespace game {
namespace {

class LoadingScreen : public kit::GameTest {
protected:
    LoadingScreen() : GameTest({.backend = Backend::Offscreen, .scale = 0.5}) {}

    /// The start stays on it, because the ping is silent.
    MenuPanel& show() {
        servers.fail(kit::Service::Ping, kit::Fault::Silence);
        kit::launchGame(servers);
        stepFrames(1);
        kit::savePicture("start-splash");
        step(3000);
        return kit::node<MenuPanel>("MenuPanel");
    }

    static Rect placeOf(const char* path) { return kit::node(path).boundsIn(&stage()); }
};

// The bar's place at 100 is the reference. At 50 it must lie half its width further left, so the
// fill shows by position. The text rounds, 12.5 giving "13 %".
TEST_F(LoadingScreen, ShowsThePercentageAsTextAndFill) {
    MenuPanel& panel = show();
    EXPECT_FALSE(kit::findNode("Splash"));
    panel.setPercent(100);
    const Rect full = placeOf("bar");
    panel.setPercent(12.5);
    EXPECT_EQ(kit::node<TextField>("tfPercent").text(), "13 %");
    panel.setPercent(50);
    EXPECT_NEAR(placeOf("bar").x, full.x - full.width / 2, 1);
    panel.setText("Downloading updates...");
    kit::savePicture("start-loading");
}

TEST_F(LoadingScreen, ItsSceneCoversAnyScreen) {
    for (const double height : {2400, 1920, 1440}) {
        restart(kit::withPacks({.backend = Backend::Null, .stageH = height}));
        kit::launchGame(servers);
        ASSERT_TRUE(stepUntil([] { return kit::findNode("Bg"); }, 3000));
        const Rect scene = placeOf("Bg"), logo = placeOf("logo_eng_big");
        EXPECT_NEAR(scene.x + scene.width / 2, 540, 1);
        EXPECT_NEAR(scene.y + scene.height / 2, height / 2, 1);
        // The smaller surplus of the two directions decides, so the scene must cover width and
        // height, give or take one unit.
        EXPECT_GE(std::min(scene.width - 1080, scene.height - height), -1);
        EXPECT_NEAR(logo.x + logo.width / 2, 540, 1);
        EXPECT_NEAR(logo.y, 30, 6);
    }
}

// The second hide() comes 500 into the fade. Both callbacks must have run in order by 1020, with
// the panel gone, so the late caller joins the fade already running.
TEST_F(LoadingScreen, OneFadeServesAllWhoHideIt) {
    MenuPanel& panel = show();
    std::string calls;
    panel.hide([&] { calls += "first "; });
    step(500);
    panel.hide([&] { calls += "second"; });
    step(520);
    EXPECT_EQ(calls, "first second");
    EXPECT_FALSE(kit::findNode("MenuPanel"));
}

} // namespace
} // namespace game
