/*
 * Plays levels until they are lost and follows the dialogs from there: to the map, into a replay,
 * to the lives dialog or to a stronger try at a boss. Lives and coins are counted after each road,
 * also when taps come twice, a start fails or a dialog is closed too early. Most levels here have
 * one move, so a single swap ends them, while the dead board ends by itself. Tests that loop over
 * cases quit the game after each round, so that the next one can play its own board.
 */
#include "LostLevelTest.h"
#include "Refusals.h"
#include "engine/time/App.h"
#include "player/model/UserBoosters.h"
#include "state/ScreenState.h"
#include "state/ServerClock.h"

namespace game {
namespace {

class Loss : public LostLevelTest {
protected:
    /// No shuffle gives it a move.
    static constexpr const char* DEAD_BOARD = "r g b y";

    // The last move brings up a first dialog. Closing that one leads on to the loss dialog, which
    // is open when this returns.
    void lose(std::string_view level) {
        moveOnceIn(level);
        click("BtnCloseViolet");
    }
    static bool isOnTheMap() { return !inLevel() && screenState().isMirelWorld() && !openDialog(); }
};

TEST_F(Loss, ALevelIsLeftLostReplayedForOneLifeAndLeftAgain) {
    begin({});
    play(BOARD, ONE_MOVE);
    kit::tap("BtnSettings");
    kit::tap("PanelSettings/BtnExit");
    settle();
    click("BtnExitPopup");
    ASSERT_TRUE(isOnTheMap());

    lose(ONE_MOVE);
    ASSERT_EQ(openDialog(), Dialogs::PopupLevelLoss);
    kit::tap("BtnReplay");
    // The second tap falls into the slide-out of the dialog and must not pay for another game.
    kit::tap("BtnReplay");
    pressBack(); // the life is paid
    step(2000);
    ASSERT_TRUE(inLevel());
    // Three games have been started, two by playing and one by the replay, and each took one life.
    EXPECT_EQ(player().life(), 2);
    EXPECT_EQ(left(), 1);

    swap({1, 1}, {1, 0});
    click("BtnCloseViolet");
    // The shop now waits behind the loss dialog. Leaving for the map has to drop it, or the check
    // for an open dialog would fail.
    DialogManager::showDialog(Dialogs::PopupBuyCoins);
    click("BtnCloseViolet");
    EXPECT_TRUE(isOnTheMap());
    EXPECT_EQ(player().life(), 2);
}

TEST_F(Loss, WithoutALifeTheWayLeadsThroughTheLivesDialog) {
    begin({.coins = 500});
    // This is the last life. The game takes it, so the replay finds none.
    Showroom::changeUser({{"life", 1}});
    lose(ONE_MOVE);
    click("BtnReplay");
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    step(20'000);
    click("Btn1Green_1");
    // The purchase fills the lives up, and the replay that was asked for before goes on by itself
    // and takes one.
    EXPECT_EQ(player().life(), player().max_life() - 1);

    Showroom::changeUser({{"life", 0}});
    swap({1, 1}, {1, 0});
    click("BtnCloseViolet");
    click("BtnReplay");
    click("BtnCloseViolet");
    EXPECT_TRUE(isOnTheMap());
}

TEST_F(Loss, ALifeThatCameBackBehindTheDialogIsNotSold) {
    struct Case {
        const char *board, *level, *button;
    };
    begin({});
    for (const Case& one : {Case{BOARD, ONE_MOVE, "BtnReplay"},
                            {BOARD, BOSS, "BtnStartEmptyBoss"},
                            {DEAD_BOARD, ONE_MOVE, "BtnReplay"}}) {
        // Lives come back by the clock, so the count is made to begin now.
        Showroom::changeUser({{"life", 1}, {"life_time", ServerClock::getUnixTime()}});
        // This compares pointers, not texts, which works because the cases use the constants
        // themselves. The dead board needs no swap to open its dialog.
        one.board == BOARD ? lose(one.level) : play(one.board, one.level);
        SCOPED_TRACE(openDialog().toString());
        ASSERT_EQ(player().life(), 0);
        // Two hours pass while the dialog is open, and it has to count the lives anew at the tap.
        setWallClock(wallMs() + 2 * 3'600'000);
        click(one.button);
        EXPECT_NE(openDialog(), Dialogs::PopupBuyLifes);
        // Four lives have come back to the 0 that were left, and the new game took one of them.
        EXPECT_EQ(player().life(), 3);
        // The dead board may have opened its dialog again by now, and that has to go before the
        // game is quit.
        if (openDialog())
            DialogManager::hideDialog(DialogManager::currentDialog(), true);
        game().quit();
        settle();
    }
}

TEST_F(Loss, ABossIsTriedAgainWithAPowerForThatGameOnly) {
    begin({.coins = 0});
    lose(BOSS);
    ASSERT_EQ(openDialog(), Dialogs::PopupLevelLossBoss);
    EXPECT_EQ(textOf("ElementsLevelLossBoss/tfLevel"), "Level 13");
    click("BtnStartGreenBoss");
    // Exactly the missing coins are added, so the balance is 0 again once the power is paid.
    Connection::sendAddCoins(dataOf(Dialogs::PopupBuyCoins).needCoins);
    returnTo(dataOf(Dialogs::PopupBuyCoins).dialog);
    // Back from the shop, the boss dialog buys and starts without another tap.
    ASSERT_FALSE(openDialog());
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 3);
    EXPECT_EQ(player().coins(), 0);
    EXPECT_EQ(player().life(), 3);

    moveUntilADialog();
    click("BtnCloseViolet");
    click("BtnStartEmptyBoss");
    // The second try was started without a power, so the 3 of the game before must not be left
    // over.
    EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 0);
    EXPECT_EQ(player().life(), 2);

    moveUntilADialog();
    click("BtnCloseViolet");
    click("BtnCloseViolet");
    EXPECT_TRUE(isOnTheMap());
}

TEST_F(Loss, AfterAFailedStartEachDialogTakesTheSameTapAgain) {
    struct Case {
        const char *board, *level, *button;
        DialogId dialog;
    };
    begin({});
    const auto refusals = make<Refusals>();
    for (const Case& one : {Case{BOARD, ONE_MOVE, "BtnReplay", Dialogs::PopupLevelLoss},
                            {BOARD, BOSS, "BtnStartGreenBoss", Dialogs::PopupLevelLossBoss},
                            {DEAD_BOARD, ONE_MOVE, "BtnReplay", Dialogs::PopupNoMoves}}) {
        SCOPED_TRACE(one.dialog.toString());
        Showroom::changeUser({{"life", 5}});
        one.board == BOARD ? lose(one.level) : play(one.board, one.level);
        // This is armed only after the level was played, so that it hits the replay and not the
        // first start.
        refusals->failNextStart();
        click(one.button);
        step(8000);
        ASSERT_EQ(openDialog(), one.dialog);
        // The lost game took one of the 5 lives. The failed start took none, and the second tap
        // brings the count to 3.
        EXPECT_EQ(player().life(), 4);
        click(one.button);
        EXPECT_EQ(player().life(), 3);
        DialogManager::hideDialog(DialogManager::currentDialog(), true);
        game().quit();
        settle();
    }
    // The boss button was tapped twice, but its power is paid once, since the failed try kept the
    // coins.
    EXPECT_EQ(player().coins(), 100 - priceOf(ShopListItems::BOSS_MAX_DAMAGE));
}

TEST_F(Loss, ABoardWithoutMovesIsToldAgainAlsoWhenItsDialogStillSlidesOut) {
    begin({});
    play(DEAD_BOARD, ONE_MOVE);
    kit::tap("BtnReplay");
    step(100);
    app().setBackground(true); // a level goes on there, and a slide does not
    step(3000);
    // The replayed board has found out that it has no moves while the old dialog of the same kind
    // was still there. The news must not get lost.
    app().setBackground(false);
    step(2000);
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupNoMoves);
}

TEST_F(Loss, ABoardWithoutMovesIsLostAlsoWhenItsDialogIsClosedWhileItLoads) {
    begin({});
    play(DEAD_BOARD, ONE_MOVE);
    kit::tap("BtnReplay");
    // Stops at the moment when the new dialog is already the current one but not yet built, so
    // that back reaches it in that state.
    ASSERT_TRUE(stepUntil(
        [] { return DialogManager::currentDialog() && !DialogManager::currentDialog()->isConstructed(); }, 5000));
    pressBack();
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelLoss);
}

TEST_F(Loss, ABoardWithoutMovesIsReplayedOrLost) {
    struct Case {
        const char* level;
        DialogId noMoves, loss;
        const char* picture;
    };
    begin({});
    for (const Case& one : {Case{ONE_MOVE, Dialogs::PopupNoMoves, Dialogs::PopupLevelLoss, "ImageWitch"},
                            {BOSS, Dialogs::PopupNoMovesBoss, Dialogs::PopupLevelLossBoss, "ImageBoss"}}) {
        const int lives = player().life();
        play(DEAD_BOARD, one.level);
        ASSERT_EQ(openDialog(), one.noMoves);
        EXPECT_TRUE(kit::node(one.picture, DialogManager::currentDialog()).visible());
        // This tap and the next are a double tap, which may start only one game.
        kit::tap("BtnReplay");
        click("BtnReplay");
        ASSERT_EQ(openDialog(), one.noMoves) << "the same board again";
        // One life went for the game and one for its replay.
        EXPECT_EQ(player().life(), lives - 2);

        click("BtnCloseViolet");
        ASSERT_EQ(openDialog(), one.loss);
        click("BtnCloseViolet");
        EXPECT_TRUE(isOnTheMap());
    }

    // The two rounds took two lives each, and this game takes the last, so the replay leads to the
    // lives dialog.
    play(DEAD_BOARD);
    click("BtnReplay");
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    click("BtnCloseViolet");
    EXPECT_TRUE(isOnTheMap());
}

} // namespace
} // namespace game
