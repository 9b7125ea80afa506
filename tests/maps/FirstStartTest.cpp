#include "MapTest.h"
#include "engine/input/Input.h"
#include "kit/DialogTest.h"
#include "maps/dialogs/SplashScreenSoc.h"

namespace game {
namespace {

class FirstStart : public MapTest {
protected:
    void startToComic() {
        ASSERT_TRUE(start());
        ASSERT_TRUE(stepUntil([] { return kit::findNode("Frame_1") != nullptr; }, 10'000));
    }

    static bool isIn(int level) { return inLevel() && game().levelParams()->id() == level; }
};

TEST_F(FirstStart, LeadsThroughTheComicIntoTheFirstLevelAndBackToIt) {
    startToComic();
    step(2400);
    EXPECT_EQ(kit::node("Frame_2").alpha(), 0);
    step(500);
    kit::tap({540, 900});
    EXPECT_EQ(kit::node("Frame_2").alpha(), 1) << "a tap hurries the picture";
    EXPECT_FALSE(seen("BtnSkip/Btn"));
    step(2100);

    kit::tap("BtnSkip/Btn");
    ASSERT_TRUE(stepUntil([] { return isIn(1001); }, 1900));
    EXPECT_EQ(openDialog(), Dialogs::SplashScreenSoc) << "it fades out over the level";
    EXPECT_TRUE(stepUntil([] { return !DialogManager::isDialogs(); }, 3100));
    const int lives = player().life();

    Display::leaveLevel();
    EXPECT_TRUE(stepUntil([] { return isIn(1001); }, 10'000)) << "until it is won";
    EXPECT_EQ(player().life(), lives);
    EXPECT_FALSE(DialogManager::isDialogs());
}

TEST_F(FirstStart, TheBackKeyThatHurriesTheLastFadeStillWorksInTheLevel) {
    startToComic();
    step(7000);
    kit::tap("BtnSkip/Btn");
    ASSERT_TRUE(stepUntil([] { return isIn(1001) && !screenState().changingScreen; }, 1900));
    input().key(Key::Back);
    ASSERT_TRUE(stepUntil([] { return !DialogManager::isDialogs(); }, 1200));
    EXPECT_FALSE(screenState().changingScreen);
}

TEST_F(FirstStart, AFirstLevelThatCannotBeBuiltIsNotTriedForEver) {
    ASSERT_TRUE(start({.user = Value::object({{"isSplashShowed", true}})}));
    int tries = 0;
    screenTable().game = [&](int, auto, auto) -> ScreenRef<GameScreenFace> {
        ++tries;
        throw Error("no level");
    };
    step(10'000);
    EXPECT_EQ(tries, 1);
    EXPECT_TRUE(kit::reachable(button(1001)));
    log->takeFaults();
}

TEST_F(FirstStart, EndsOnTheMapWhenTheComicCannotBeBuilt) {
    ASSERT_TRUE(start());
    kit::replaceByEmptyPack("SplashScreenV");
    ASSERT_TRUE(kit::stepToFirstScreen(10'000));
    step(1000);
    EXPECT_FALSE(DialogManager::isDialogs());
    EXPECT_TRUE(kit::reachable(button(1001)));
    EXPECT_FALSE(log->takeFaults().empty());
}

TEST_F(FirstStart, AComicThatIsMadeAgainGoesOnWhereItStood) {
    startToComic();
    step(2500 + 1200);
    dismissDialogs();
    DialogManager::showDialog(Dialogs::SplashScreenSoc({}));
    ASSERT_TRUE(stepUntil([] { return kit::findNode("Frame_1") != nullptr; }, 10'000));
    EXPECT_EQ(kit::node("Frame_1").alpha(), 1);
    EXPECT_NEAR(kit::node("Frame_2").alpha(), 0.6, 0.03);
    step(850);
    EXPECT_EQ(SplashScreenSoc::currentTween(), 2);
}

} // namespace
} // namespace game
