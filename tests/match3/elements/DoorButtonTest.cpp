/*
 * Tests the buttons that open and close doors. Pieces removed beside a button, or direct hits on
 * it, count it down; at zero an opener opens the doors of its colour and leaves, while a switcher
 * opens that colour, closes the next one and takes that colour on. The tests trigger a button and
 * then either let the turn settle and compare the board, or stop at a named task to look at the
 * moments between.
 */
#include "match3/elements/doors/DoorButton.h"
#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/board/covers/TaskDelayAddEffects.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/TaskShuffle.h"
#include "match3/play/TaskManager.h"

#include <gmock/gmock.h>

using namespace game;
using testing::IsSupersetOf;

namespace {

constexpr int LINE = RANK_4H + COLOR_GREEN;
constexpr double PRESS_MS = 300;

class Doors : public kit::LevelTest {
protected:
    /// The button stands in the top-left corner.
    void playWith(const char* drawing, const char* settings) {
        // The kind of button follows from the first word of the drawing: opener gives one id and
        // anything else the other, so the button must be drawn first.
        const int id = std::string_view(drawing).starts_with("opener") ? DOOR_BUTTON_1 : DOOR_BUTTON_2;
        play(withSpareMove(drawing),
             concat(R"({"elementsConfig": [{"x": 0, "y": 0, "id": )", id, ", ", settings, "}]}"));
    }
    // Throws if no button stands in the corner, so tests that expect it to be gone ask hasButton
    // instead.
    DoorButton& button() const { return dynamic_cast<DoorButton&>(*at({0, 0})); }
    bool hasButton() const { return dynamic_cast<DoorButton*>(at({0, 0})); }
    /// Sets the button off and lets nothing run yet.
    void trigger() {
        button().damage({.initiatorType = GUN});
        game().skipStep();
    }
};

} // namespace

TEST_F(Doors, WhatCountsAButtonDown) {
    const struct {
        Slot slot;
        int initiator;
        int booster;
        int counter;
    } cases[] = {{{1, 0}, NO_INITIATOR, NO_BOOSTER, 4},       {{1, 0}, NO_INITIATOR, BOOSTER_FIREBALL, 4},
                 {{1, 0}, NO_INITIATOR, BOOSTER_LIGHTING, 5}, {{1, 1}, NO_INITIATOR, NO_BOOSTER, 5}, // diagonal
                 {{0, 1}, NO_INITIATOR, NO_BOOSTER, 5},                                              // behind a door
                 {{0, 0}, NO_INITIATOR, NO_BOOSTER, 5},       {{0, 0}, LINE, NO_BOOSTER, 4},
                 {{0, 0}, FRUIT_YELLOW_S, NO_BOOSTER, 4},     {{0, 0}, FRUIT_S_S, NO_BOOSTER, 4},
                 {{0, 0}, FRUIT_RED_S, NO_BOOSTER, 5},        {{0, 0}, GUN, NO_BOOSTER, 0},
                 {{0, 0}, NO_INITIATOR, BOOSTER_LIGHTING, 0}};
    for (const auto& c : cases) {
        // The button wants five reds. The red piece below it has a door on its upper side, so its
        // removal is not noticed.
        playWith("opener r\nr+^g r", R"("1": 5, "4": 1)");
        const DoorButton& pressed = button();
        hit(c.slot, c.initiator, c.booster);
        EXPECT_EQ(pressed.counter(), c.counter) << c.slot.toString() << " " << c.initiator << " " << c.booster;
    }

    playWith("opener g", R"("1": 5)");
    hit({1, 0});
    EXPECT_EQ(button().counter(), 5) << "another colour";
}

TEST_F(Doors, AButtonWithoutColoursTakesTheLevelsLowest) {
    // Neither number in the entry gives the button a colour, since 2 has a count of zero and 9 is
    // not taken as one. The level's chances decide: 1 has none, so the lowest left is 3, yellow.
    play(withSpareMove("opener"), R"({"elementsChances": {"1": 0, "3": 1, "5": 1, "6": 1},
                                      "elementsConfig": [{"x": 0, "y": 0, "id": 119, "2": 0, "9": 4}]})");
    EXPECT_EQ(button().color(), COLOR_YELLOW);
    EXPECT_EQ(button().counter(), DoorButton::DEFAULT_COUNTER);
}

TEST_F(Doors, AnOpenerOpensItsKindOfLinesAndLeaves) {
    const std::pair<const char*, const char*> cases[] = {{R"("1": 1)", "g+<>r b+<>^_g"},
                                                         {R"("1": 1, "state1": true)", "g+^_r b+<>^_g"},
                                                         {R"("1": 1, "state1": true, "state2": true)", "g b+<>^_g"},
                                                         {R"("5": 1)", "g+<>^_r b+<>^_g"}}; // no line sends a star
    for (const auto& [settings, after] : cases) {
        // All four lines are closed at first. Without a state the button opens the upper and lower
        // ones, with state1 the left and right ones, and with both states all four. Doors of
        // another colour stay shut.
        playWith("opener # g+<>^_r b+<>^_g", settings);
        hit({0, 0}, LINE);
        EXPECT_FALSE(hasButton());
        EXPECT_THAT(board(1), testing::EndsWith(concat("# ", after, "\n")));
        const std::vector<std::string> tasks = takeTasks();
        EXPECT_THAT(tasks, IsSupersetOf({"TaskOpenDoors@2", "TaskFall@3", "TaskFall@1"}));
        // The button must be removed exactly once, although the opening runs through several
        // tasks.
        EXPECT_EQ(std::count(tasks.begin(), tasks.end(), "TaskRemoveOne@4"), 1);
    }
}

TEST_F(Doors, AnOpenerHoldsItsCellUntilItBursts) {
    playWith("opener # g", R"("1": 1)"); // no line sends a star, which would take its time
    trigger();
    runUntil("TaskOpenDoors");
    // The burst comes between 1200 and 1300 ms after the opening begins. Until then the button
    // keeps other pieces out of its cell.
    step(1200);
    EXPECT_TRUE(hasButton());
    step(100);
    EXPECT_FALSE(hasButton());
}

TEST_F(Doors, AnOpenerLeavesEvenWhenItWasCoveredMeanwhile) {
    for (const int cover : {FOG, MAPLE, FRUIT_EFFECT_CHAIN_1}) {
        playWith("opener # g+^r", R"("1": 1)");
        trigger();
        // Covers the button after it was set off but before the turn runs. A cover would normally
        // shield a piece, yet this one must still go.
        TaskDelayAddEffects::addEffect(field(), cover, {0, 0});
        settle();
        EXPECT_FALSE(hasButton());
        // The cell does not stay empty: another piece has taken the button's place.
        EXPECT_TRUE(at({0, 0}));
    }

    playWith("opener+<>^_r # g+^g", R"("4": 1)"); // or was shut in
    trigger();
    settle();
    EXPECT_FALSE(hasButton());
}

TEST_F(Doors, ASwitcherWalksThroughItsColours) {
    // The button begins with red although green is written first, so the first press opens the red
    // doors and moves on to green with its count of 3.
    playWith("switcher # y+<>^_r b+<>^_g", R"("4": 3, "1": 2)");
    const struct {
        const char* board;
        int color;
        int counter;
    } rounds[] = {{"switcher # y b+<>^_g\n", COLOR_GREEN, 3},
                  {"switcher # y+<>^_r b\n", COLOR_RED, 2},
                  {"switcher # y b+<>^_g\n", COLOR_GREEN, 3}};
    for (const auto& round : rounds) {
        hit({0, 0}, GUN);
        // Must not count as a second press, or the colours would move on twice in one round.
        hit({0, 0}, GUN); // it is still being pressed
        step(PRESS_MS);
        EXPECT_EQ(board(1), round.board);
        // The yellow piece is shut in by red doors, which are closed again exactly when red is the
        // next colour to open.
        EXPECT_EQ(field().isCloseDoorsArea({2, 0}), round.color == COLOR_RED);
        EXPECT_EQ(button().color(), round.color);
        EXPECT_EQ(button().counter(), round.counter);
    }
}

// A chest's bottles, a switcher or the level's author can put one there.
TEST_F(Doors, AMatchInAClosedAreaWaitsForItsDoorsAndIsInNobodysWay) {
    playWith("opener # r+<^_g r+^_g r+>^_g # y b\n#\n. . . . .\n. . . . .\n. . . . .\n. . . . .",
             R"("4": 1, "state1": true, "state2": true)");
    // Three reds stand in a row behind their doors, and still the turn has ended: the match is
    // neither removed nor keeps the game busy.
    ASSERT_EQ(currentTask(), "TaskWait");

    const int moves = left();
    swap({6, 0}, {7, 0});
    EXPECT_EQ(left(), moves) << "a swap that matches nothing is still refused";
    run(make<TaskShuffle>());
    ASSERT_EQ(currentTask(), "TaskWait") << "the pieces outside can be shuffled";
    EXPECT_EQ(collected(FRUIT_RED), 0);

    // With both states set all the green doors open, and the waiting reds are matched as soon as
    // nothing encloses them.
    hit({0, 0}, GUN);
    EXPECT_GE(collected(FRUIT_RED), 3);
}

TEST_F(Doors, ClosingWaitsForParkedSupers) {
    playWith("switcher # y+<>^_r b+<>^_g # w", R"("1": 1, "4": 1)");
    // The first press opens the red doors, so the second one has something to close.
    hit({0, 0}, GUN);
    step(PRESS_MS);

    // Parks the white piece among the late tasks, which the closing has to wait for.
    game().lateTasks()->add(at({5, 0}));
    trigger();
    runUntil("TaskCloseDoors");
    stepFrames(1);
    // A frame into the closing task the doors are as they were, and the green ones have not opened
    // either.
    EXPECT_EQ(board(1), "switcher # y b+<>^_g # w\n");
    settle();
    EXPECT_EQ(board(1), "switcher # y+<>^_r b # w\n");
}

TEST_F(Doors, AnOpeningSurvivesAPauseAndEndsWithItsLevel) {
    for (const bool restart : {false, true}) {
        // Breaks in at three moments between the trigger and the burst.
        for (const double ms : {100, 300, 500}) {
            playWith("opener # g+^r", R"("1": 1)");
            trigger();
            step(ms);
            // A restart must drop the opening, so button and door are back. A stop must merely
            // hold it, so that after resuming the button goes and the door opens.
            restart ? game().restartLevel() : game().stop();
            step(2000);
            if (!restart)
                game().resume();
            settle();
            EXPECT_EQ(hasButton(), restart);
            EXPECT_EQ(field().getCellAt({2, 0})->isCloseDoor(NEAR_TOP), restart);
        }
    }
}
