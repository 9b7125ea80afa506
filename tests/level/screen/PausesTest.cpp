#include "LevelScreenTest.h"
#include "state/AppState.h"

namespace game {
namespace {

using Pauses = LevelScreenTest;

TEST_F(Pauses, TheExitButtonAsksAndLeavingCostsTheLife) {
    begin({});
    play(BOARD);
    kit::tap("BtnSettings");
    kit::tap("PanelSettings/BtnExit");
    settle();
    const auto quit = dataOf(Dialogs::PopupLevelExit).quit;
    closeDialog();
    quit();
    settle();
    EXPECT_TRUE(screenState().isMirelWorld());
    EXPECT_EQ(player().life(), 4);
}

TEST_F(Pauses, TheCoinShopIsToldThatALevelIsBehindIt) {
    begin({});
    play(BOARD);
    kit::tap("PanelCoins/BtnAdd");
    EXPECT_EQ(dataOf(Dialogs::PopupBuyCoins).statType, "popup_buy_coins_game");
}

TEST_F(Pauses, ARequestToLeaveThatOpensNothingStopsNothing) {
    begin({.boosters = {{BOOSTER_FIREBALL, 1}}});
    play(BOARD, TIMED);
    Finger::drag({1, 1}, {1, 0});
    stepFrames(10);
    pressBack(); // in the cascade
    step(2100);
    EXPECT_FALSE(openDialog());
    EXPECT_EQ(left(), 38);

    settle();
    kit::tap("ItemBooster1");
    const int before = left();
    pressBack(); // cancels the booster
    step(2100);
    EXPECT_FALSE(openDialog() || seen("PanelApplyBooster"));
    EXPECT_LE(left(), before - 2);

    game().victoryCondition()->change(FRUIT_RED, 999);
    pressBack();
    appState().deactivated = true;
    screen().onDeactivate();
    EXPECT_FALSE(openDialog()) << "a won level cannot be given up";
}

TEST_F(Pauses, TurnAndClockStandBehindAChainOfDialogsWhoeverOpensThem) {
    begin({.boosters = {{BOOSTER_FIREBALL, 1}}});
    play(BOARD, TIMED);
    matchRed();
    kit::tap("ItemBooster1");
    const int before = left();
    DialogManager::showDialog(Dialogs::PopupBuyCoins);
    DialogManager::showDialog(Dialogs::PopupLevelExit);
    step(3000);
    EXPECT_FALSE(seen("PanelApplyBooster")) << "the aimed booster is cancelled";
    closeDialog();
    game().loseCondition()->startTime();
    step(3000);
    EXPECT_EQ(left(), before);
    EXPECT_TRUE(screen().boosters().areBoostersLocked());

    DialogManager::showDialog(Dialogs::PopupBuyCoins);
    DialogManager::currentDialog()->hide();
    DialogManager::clearQueue(); // during the slide
    step(2600);
    EXPECT_EQ(left(), before - 2);
    EXPECT_FALSE(screen().boosters().areBoostersLocked());
    EXPECT_EQ(UserBoosters::getCountById(BOOSTER_FIREBALL), 1);
}

TEST_F(Pauses, TheBarHasWhatLandsBehindADialog) {
    begin({});
    play("r g r y+maple3 b\n"
         "b r y w g\n"
         "w y b g w",
         R"({"victory": {"1": 6, "150": 6}, "elementsChances": {"2": 1, "3": 1, "4": 1, "5": 1, "6": 1}})");
    Finger::drag({1, 1}, {1, 0});
    stepFrames(5);
    ASSERT_TRUE(stepUntil([] { return screen().isActive(); }, 10'000));
    pressBack();
    step(3000);
    EXPECT_EQ(textOf("PanelIngridItem1/tfCount") + " " + textOf("PanelIngridItem2/tfCount"), "3/6 1/6");
    const double shown = screen().progressFill()->width();
    closeDialog();
    game().updateScores();
    step(1000);
    EXPECT_EQ(screen().progressFill()->width(), shown);
}

TEST_F(Pauses, InTheBackgroundOnlyALevelAgainstTheClockAsks) {
    begin({});
    for (const bool timed : {false, true}) {
        play(BOARD, timed ? TIMED : "{}");
        Finger::drag({1, 1}, {1, 0});
        stepFrames(10);
        app().setBackground(true);
        step(1000);
        app().setBackground(false);
        step(60'000);
        EXPECT_EQ(openDialog() == Dialogs::PopupLevelExit, timed);
        EXPECT_EQ(left(), timed ? 40 : 19);
        game().quit();
        step(2000);
    }
}

} // namespace
} // namespace game
