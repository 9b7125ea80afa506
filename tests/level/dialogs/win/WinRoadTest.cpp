// The dialogs before and after a level, in the whole program.
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "match3/play/VictoryCondition.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "rules/LevelParams.h"
#include "showroom/Showroom.h"
#include "state/ScreenState.h"
#include "ui/dialogs/DialogManager.h"
#include "widgets/level/LevelFacts.h"

namespace game {
namespace {

// Drives the real program from the start dialog of a level through the game to the dialogs after
// it. The helpers wait for a state instead of a fixed time, so a test goes on only when the dialog
// or the level can take input.
class WinRoad : public kit::ScreenTest {
protected:
    static std::string waitForDialog() {
        // If the time runs out, the name of whatever is open is still returned, so the comparison
        // in the test fails with that name.
        stepUntil([] { return DialogManager::isDialogs() && DialogManager::currentDialog()->dialogActive; }, 120'000);
        return DialogManager::currentDialogClass().toString();
    }

    static void click(std::string_view name) {
        ASSERT_TRUE(Showroom::tap(kit::node(name, DialogManager::currentDialog()))) << name;
    }

    // A failed assertion in here leaves only this helper; the test itself goes on.
    void start(int level, std::string_view button) {
        DialogManager::showDialog(LevelFacts::startDialog(level));
        waitForDialog();
        click(button);
        ASSERT_TRUE(
            stepUntil([] { return inLevel() && !screenState().changingScreen && screen().isActive(); }, 20'000));
        settle();
    }
};

TEST_F(WinRoad, TheFourthLevelLeadsThroughItsWinToTheFireballAndBackToTheMap) {
    begin({.mirelLevel = 1004});
    // Moves are made without a plan, so the limit is raised to leave enough of them for a win.
    LevelParams::levelFile()["1004"].set("moveLimit", 60);
    start(1004, "BtnPlay");
    while (inLevel() && !DialogManager::isDialogs())
        makeMove();
    ASSERT_EQ(waitForDialog(), "PopupLevelWin");
    click("BtnCloseViolet");
    ASSERT_EQ(waitForDialog(), "PopupWinBooster");
    click("BtnCloseViolet");
    step(2000);
    EXPECT_FALSE(DialogManager::isDialogs());
    EXPECT_TRUE(screenState().isMirelWorld());
}

TEST_F(WinRoad, ABoughtPowerReachesTheBossAndEndsWithItsGame) {
    begin({.coins = 100});
    start(1015, "BtnStartOrangeBoss");
    // The power costs 19 of the 100 coins.
    EXPECT_EQ(player().coins(), 81);
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 2);

    // Fills the boss's goal in one go, so the game is won without playing it.
    game().victoryCondition()->change(FRUIT_RED, 5000);
    ASSERT_EQ(waitForDialog(), "PopupLevelWinBoss");
    // The power is already gone while the win dialog is open, not only after it is closed.
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 0);
    click("BtnCloseViolet");
}

} // namespace
} // namespace game
