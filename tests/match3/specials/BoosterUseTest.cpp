/*
 * Takes the boosters through their whole use, from the choice to the end, and breaks it off at
 * different moments: by a cancel, a pause, another booster, a restart or the end of the time.
 * BoosterUse starts a level in its constructor and counts the pictures at rest, and
 * expectNothingLeft() compares with that count later. As choose() sets the stock to two, a stock
 * of 1 means the booster was spent and 2 that it was not. The later tests look at the tornado,
 * which needs two applies, and at art and timing.
 */
#include "BoosterTest.h"

#include "kit/Packs.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/FieldCursor.h"
#include "standin/BoardInspection.h"

namespace game {
namespace {

constexpr const char* DRAWING = "r g y b\n"
                                "g b r y\n"
                                "y r g b";
constexpr Slot TARGET{2, 1};
constexpr double FADED_MS = 3000;

/// Each booster, without its art and with it.
class BoosterUse : public BoosterTest, public testing::WithParamInterface<std::tuple<int, bool>> {
protected:
    // The packs are given to the fixture first and loaded before play(), so that the level is
    // built with the art in place.
    BoosterUse() : BoosterTest(kit::withPacks()) {
        if (std::get<bool>(GetParam()))
            kit::loadBoardPacks();
        play(withSpareMove(DRAWING));
        // Counted only now, as the layers belong to the level that play() has started.
        _picturesAtRest = pictures();
    }

    int stock() const { return player().stock[booster]; }
    int pictures() const {
        return field().animationBackLayer()->count() + field().cellEffectsLayer()->count() +
               field().animationLayer()->count();
    }
    void expectNothingLeft() {
        settle();
        // Effects may outlast the last task, so they get time to fade before the pictures are
        // counted.
        step(FADED_MS);
        EXPECT_EQ(currentTask(), "TaskWait");
        EXPECT_FALSE(screen().cursor().getCursor());
        EXPECT_FALSE(boosters().isPanelApplyVisible() || boosters().areBoostersLocked());
        // The loop variable hides the member of the same name: all boosters are checked here, not
        // just the one in use.
        for (const int booster : BoosterControls::BOOSTERS)
            EXPECT_FALSE(boosters().isWaiting(booster));
        EXPECT_EQ(pictures(), _picturesAtRest);
        EXPECT_EQ(findFlaw(field()), "");
        // The drawing has 12 pieces and the spare move brings the rest. After a strike the number
        // is reached only if the emptied cells were filled again.
        EXPECT_EQ(field().getAllFruits().size(), 16u);
        for (const Fruit* fruit : field().getAllFruits()) {
            EXPECT_FALSE(fruit->filter()) << fruit->toString();
            EXPECT_EQ(fruit->position(), fruit->slot().corner()) << fruit->toString();
            EXPECT_EQ(fruit->container()->pivotX(), 0) << fruit->toString();
            EXPECT_NEAR(fruit->fruitScale(), 1, 0.11) << fruit->toString(); // it may pulse as a hint
        }
    }

    const int booster = std::get<int>(GetParam());

private:
    int _picturesAtRest = 0;
};

INSTANTIATE_TEST_SUITE_P(, BoosterUse, testing::Combine(testing::ValuesIn(BoosterControls::BOOSTERS), testing::Bool()));

TEST_P(BoosterUse, TakesOneFromTheStockAndNoMove) {
    strike(booster, TARGET);
    // For the tornado this comes after both of its applies, for the others after their only one.
    GameScreenEvent::send(screen(), GameScreenEvent::APPLY_BOOSTER); // a second apply does nothing
    expectNothingLeft();
    EXPECT_EQ(stock(), 1);
    EXPECT_EQ(left(), 20);
}

TEST_P(BoosterUse, IsFreeWhenTheTutorialGivesIt) {
    // Set before the booster is chosen; the stock then stays at the two that choose() puts there.
    tutorial().shown = true;
    tutorial().freeBooster = booster;
    strike(booster, TARGET);
    expectNothingLeft();
    EXPECT_EQ(stock(), 2);
}

TEST_P(BoosterUse, CanBeCalledOffInEveryWayWhileItIsAimed) {
    // Has to differ from the booster under test, since pressing the same one again is a way of its
    // own.
    const int other = booster == BOOSTER_FIREBALL ? BOOSTER_FROZEN : BOOSTER_FIREBALL;
    const std::function<void()> ways[] = {[&] { boosters().pressCancel(); }, [&] { boosters().press(booster); },
                                          [&] {
                                              choose(other);
                                              EXPECT_EQ(boosters().wantUseBoosterID(), other);
                                              boosters().pressCancel();
                                          },
                                          [&] { // a dialog opens
                                              game().cancelBooster();
                                              game().stop();
                                              game().resume();
                                          }};
    const std::string before = board();
    for (const auto& callOff : ways) {
        // All four ways run in the same level, so each must leave the board and the controls ready
        // for the next choice. Nothing is applied here: the two taps only move the aim from (1, 1)
        // to the target.
        choose(booster);
        tap({1, 1});
        tap(TARGET);
        step(700);
        callOff();
        expectNothingLeft();
        EXPECT_EQ(board(), before);
        EXPECT_EQ(stock(), 2);
    }
}

TEST_P(BoosterUse, BeginsItsAimAnewAfterAPause) {
    choose(booster);
    tap({1, 1});
    game().stop();
    step(1000);
    EXPECT_FALSE(screen().cursor().getCursor());
    game().resume();
    // The aim at (1, 1) is forgotten over the pause, so there is nothing to apply until a new cell
    // is tapped, but the booster is still chosen.
    EXPECT_TRUE(boosters().isPanelApplyVisible() && boosters().isCancelVisible() && !boosters().isApplyVisible());

    apply(TARGET);
    if (booster == BOOSTER_TORNADO) {
        // The tornado must have lifted the first piece before it can take the second cell.
        step(1000);
        apply({0, 0});
    }
    expectNothingLeft();
    EXPECT_EQ(stock(), 1);
}

TEST_P(BoosterUse, PlaysToItsEndOnceItIsApplied) {
    // Each comes 100 ms after strike() has returned, when the tornado too has both of its cells.
    // None may stop the booster or give it back, so the stock ends at 1.
    const std::function<void()> interruptions[] = {[&] { boosters().onBoosterCancelHandler(); },
                                                   [&] { screen().cursor().removeCursor(); },
                                                   [&] { // a dialog opens
                                                       game().cancelBooster();
                                                       game().stop();
                                                       // A long stay in the dialog must not use up the
                                                       // booster's own time; it has to play on after
                                                       // resume().
                                                       step(6000);
                                                       game().resume();
                                                   }};
    for (const auto& interrupt : interruptions) {
        play(withSpareMove(DRAWING));
        strike(booster, TARGET);
        step(100);
        interrupt();
        expectNothingLeft();
        EXPECT_EQ(stock(), 1);
    }
}

TEST_P(BoosterUse, LeavesNothingToTheNextLevel) {
    const std::string before = board();
    // The times catch the booster at different stages, from just after the apply to about a second
    // later.
    for (const double ms : {50, 150, 900, 1100}) {
        strike(booster, TARGET);
        step(ms);
        // Read just before the restart, because the booster may or may not have been paid for by
        // then. The restart must not change it either way.
        const int stockThen = stock();
        game().restartLevel();
        expectNothingLeft();
        EXPECT_EQ(board(), before) << ms;
        EXPECT_EQ(stock(), stockThen) << ms;
    }
}

using Tornado = BoosterTest;

TEST_F(Tornado, PutsTheLiftedElementBackWhenItIsCalledOff) {
    play(withSpareMove(DRAWING));
    const std::string before = board();
    choose(BOOSTER_TORNADO);
    apply({0, 0});
    step(300);
    EXPECT_FALSE(at({0, 0}));
    // With a piece in the air, a tap on another cell offers the apply and hides the cancel.
    tap(TARGET);
    EXPECT_TRUE(boosters().isApplyVisible() && !boosters().isCancelVisible());
    // Another booster cannot push the tornado aside while it holds a piece.
    choose(BOOSTER_FIREBALL);
    EXPECT_EQ(currentTask(), "TaskBoosterTornado");

    // The cell the piece came from is no second target, so the tap there brings the cancel back,
    // and that cancel returns the piece without a charge.
    tap({0, 0});
    EXPECT_TRUE(!boosters().isApplyVisible() && boosters().isCancelVisible());
    boosters().pressCancel();
    step(1000);
    EXPECT_EQ(board(), before);
    EXPECT_EQ(findFlaw(field()), "");
    EXPECT_EQ(player().stock[BOOSTER_TORNADO], 2);
}

TEST_F(Tornado, IsCalledOffByASecondApplyOfTheSameCell) {
    play(withSpareMove(DRAWING));
    const std::string before = board();
    choose(BOOSTER_TORNADO);
    apply(TARGET);
    // Sent without a new tap, so it applies the cell already lifted, which calls the tornado off
    // instead of swapping.
    GameScreenEvent::send(screen(), GameScreenEvent::APPLY_BOOSTER);
    settle();
    EXPECT_EQ(currentTask(), "TaskWait");
    EXPECT_EQ(board(), before);
    EXPECT_EQ(player().stock[BOOSTER_TORNADO], 2);
}

TEST_F(Tornado, PutsItBackAtAPauseAndLiftsNothingAfterOne) {
    play(withSpareMove(DRAWING));
    const std::string before = board();
    choose(BOOSTER_TORNADO);
    // The first pause comes early in the lift, the second later. The board is compared while the
    // game is still stopped, so the piece must be back by then and not only after resume(). The
    // second round chooses nothing anew, as the booster outlives the pause.
    for (const double ms : {100, 500}) {
        apply(TARGET);
        step(ms);
        game().stop();
        step(1000);
        EXPECT_EQ(board(), before) << ms;
        EXPECT_EQ(findFlaw(field()), "") << ms;
        game().resume();
    }
}

TEST_F(Tornado, PutsItBackWhenTheTimeRunsOut) {
    play(withSpareMove(DRAWING), R"({"gameType": "time", "timeLimit": 3})");
    const std::string before = board();
    choose(BOOSTER_TORNADO);
    apply(TARGET);
    // Runs past the limit of three seconds while the piece is lifted.
    step(4000);
    EXPECT_NE(dialogs().open(), StandInDialogs::Open::None);
    EXPECT_EQ(board(), before);
    EXPECT_FALSE(boosters().isPanelApplyVisible());
}

class BoostersWithArt : public BoosterTest {
protected:
    BoostersWithArt() : BoosterTest(kit::withPacks()) { kit::loadBoardPacks(); }
};

TEST_F(BoostersWithArt, WhatTumblesInATornadoIsSetDownUpright) {
    play(withSpareMove("r g b\n"
                       "g b r"));
    const Fruit* piece = at({2, 1});
    strike(BOOSTER_TORNADO, piece->slot());
    // Waits until the piece has really turned, or a rotation of 0 at the end would prove nothing.
    ASSERT_TRUE(stepUntil([&] { return piece->container()->rotation() != 0; }, TURN_LIMIT_MS));
    settle();
    EXPECT_EQ(piece->slot(), Slot(0, 0));
    EXPECT_EQ(piece->container()->rotation(), 0);
}

TEST_F(BoostersWithArt, TheArrowsAreGoneAFifthOfASecondAfterTheyFly) {
    play(withSpareMove(DRAWING));
    strike(BOOSTER_FROZEN, {0, 0});
    const auto lines = [this] {
        return field().animationLayer()->find("snowLine0") && field().animationLayer()->find("snowLine1");
    };
    // The arrows are still there at 1150 ms and gone 100 ms later.
    step(1150);
    EXPECT_TRUE(lines());
    step(100);
    EXPECT_FALSE(lines());
}

using BoosterChoices = BoosterTest;

TEST_F(BoosterChoices, OneThatIsCalledOffBeforeItsTurnNeverBegins) {
    play(withSpareMove(DRAWING));
    // Keeps the game busy for half a second, so the fireball asked for next has to wait and is
    // called off before its turn.
    game().taskManager()->addUrgentTask(make<TaskDelay>(500), 1);
    game().skipStep();
    GameScreenEvent::send(screen(), GameScreenEvent::USE_BOOSTER, BOOSTER_FIREBALL);
    boosters().onBoosterCancelHandler();
    settle();
    EXPECT_EQ(currentTask(), "TaskWait");
}

TEST_F(BoosterChoices, ASwapRightAfterACancelEndsOnItsCells) {
    play(withSpareMove(DRAWING));
    choose(BOOSTER_FIREBALL);
    tap({1, 1});
    step(600);
    boosters().pressCancel();
    // The swap follows the cancel with no step between them, so whatever the cancel still has to
    // undo runs beside it.
    swap({0, 0}, {1, 0});
    step(600);
    EXPECT_EQ(findFlaw(field()), "");
}

} // namespace
} // namespace game
