/*
 * Checks which cells each booster accepts, what it then hits and in what order. The tests draw a
 * small board, send a booster through the fixture's choose, apply and strike steps, and stop at a
 * named task to read the result before pieces fall. marks() turns a question about slots into text
 * that lines up with the drawing, so the expected patterns can be read against it.
 */
#include "BoosterTest.h"

#include "match3/specials/boosters/lightning/LightningSelection.h"

namespace game {
namespace {

using testing::ElementsAre;
using BoosterEffects = BoosterTest;

/// One word for each row of the drawing: x for the slots that pass.
template <class Test>
std::string marks(int columns, int rows, Test passes) {
    // Slots are asked row by row from the left. With three columns and two rows, a test that
    // passes only (1, 0) gives ".x. ...".
    std::string text;
    for (int y = 0; y < rows; ++y) {
        text += y > 0 ? " " : "";
        for (int x = 0; x < columns; ++x)
            text += passes(Slot(x, y)) ? 'x' : '.';
    }
    return text;
}

TEST_F(BoosterEffects, EachBoosterHasItsOwnTargets) {
    const std::pair<int, const char*> cases[] = {{BOOSTER_FIREBALL, "xxxxx..xx .......x."},
                                                 {BOOSTER_TORNADO, "x....x... .......x."},
                                                 {BOOSTER_FROZEN, "xxxxx..xx ........."},
                                                 {BOOSTER_LIGHTING, "xx.x...x. .......x."}};
    for (const auto& [booster, targets] : cases) {
        play(withSpareMove("r g+chain1 b+fog y+maple1 cloud2 air basket flower2 y+chain1\n"
                           "# #        #     #        #      #   g+<>^_b b"));
        choose(booster);
        // The cell at (8, 0) keeps its chain but has no piece now. The fireball and BOOSTER_FROZEN
        // still accept it, the tornado and the lightning do not.
        field().delFruit(at({8, 0}));
        const auto offersApply = [&](Slot slot) {
            // Hidden before each tap, so that the answer belongs to this slot and not to the one
            // before.
            boosters().showPanelApply(false);
            tap(slot);
            return boosters().isApplyVisible();
        };
        EXPECT_EQ(marks(9, 2, offersApply), targets) << booster << "\n" << board(2);
    }
}

TEST_F(BoosterEffects, TheFireballHitsOneCellAndRaisesTheGoalPiecesBesideIt) {
    play(withSpareMove("r r+maple1 g\n"
                       "r b        y\n"
                       "g r+chain3 r"));
    strike(BOOSTER_FIREBALL, {1, 1});
    runUntil("TaskDelay");
    EXPECT_FALSE(at({1, 1}));
    // Of the four neighbours the red at (0, 1) and the chained red at (1, 2) gain a bonus. The red
    // under a maple at (1, 0) and the yellow at (2, 1) do not, which fits the two bonus tasks
    // below.
    EXPECT_EQ(marks(3, 3, [&](Slot slot) { return at(slot) && at(slot)->scoreBonus() == 1; }), "... x.. .x.");
    EXPECT_THAT(tasksUntilFall(),
                ElementsAre("TaskBoosterFireBall@10", "TaskAddBonusCounterToFruit@11", "TaskAddBonusCounterToFruit@11",
                            "TaskRemoveOne@11", "TaskDelay@10", "TaskFall@10"));
}

TEST_F(BoosterEffects, TheLightningSelectsWhatIsLikeTheAimedCell) {
    const auto field = kit::boardOf("r        r-       r+chain2 r+chain3 r+fog r+<>^_b\n"
                                    "r+maple1 .+maple2 amulet1  amulet2  amulet1 g\n"
                                    "comb     opener   comb     rCloud   .     g+maple1+<>^_b");
    // A chain of 3 keeps a red out, yet aiming at that red still strikes the other three. Cells
    // with a maple go by the maple and not by the piece, so (0, 1) brings the empty (1, 1) along.
    // An empty cell or no slot gives nothing.
    const std::pair<Slot, const char*> cases[] = {{{0, 0}, "xxx... ...... ......"}, {{3, 0}, "xxx... ...... ......"},
                                                  {{0, 1}, "...... xx.... ......"}, {{1, 1}, "...... xx.... ......"},
                                                  {{2, 1}, "...... ..x.x. ......"}, {{0, 2}, "...... ...... x.x..."},
                                                  {{4, 2}, "...... ...... ......"}, {{}, "...... ...... ......"}};
    for (const auto& [focus, struck] : cases) {
        const std::vector<Slot> slots = lightningSelection(*field, focus);
        const auto isStruck = [&](Slot slot) { return std::count(slots.begin(), slots.end(), slot) > 0; };
        EXPECT_EQ(marks(6, 3, isStruck), struck) << focus.toString();
    }
    // The board was made apart from the fixture's level, so the test disposes of it itself.
    field->dispose();
}

TEST_F(BoosterEffects, TheLightningHitsFirstAndRaisesEachNeighborOnce) {
    play(withSpareMove("b r b\n"
                       "y g y"));
    strike(BOOSTER_LIGHTING, {2, 0});
    // Both blues are struck, and the red between them is a neighbour of each but gets a single
    // bonus task.
    EXPECT_THAT(tasksUntilFall(), ElementsAre("TaskBoosterLightning@10", "TaskRemoveOne@11", "TaskRemoveOne@11",
                                              "TaskAddBonusCounterToFruit@11", "TaskFall@10"));
}

TEST_F(BoosterEffects, TheLightningStrikesLeavesOnEmptyCellsAndCanBeAimedAtThem) {
    play(withSpareMove("g+maple2 y+maple2 r r"));
    choose(BOOSTER_LIGHTING);
    // Leaves the maple on an empty cell, which the booster must still accept as its aim.
    field().delFruit(at({1, 0}));
    tap({2, 0});
    apply({1, 0});
    runUntil("TaskFall");
    // Both maples lose a layer. The red at (2, 0), tapped first but not applied, is not struck and
    // only gains a bonus as a neighbour.
    EXPECT_EQ(board(1), "g+maple1 .+maple1 r2 r\n");
}

TEST_F(BoosterEffects, TheLightningGoesOnAimingWhenItsFocusWasLost) {
    play(withSpareMove("r b+fog g"));
    choose(BOOSTER_LIGHTING);
    tap({0, 0});
    // The tap on the fogged cell, which the lightning does not accept, drops the focus on (0, 0),
    // so this apply has nothing to strike.
    apply({1, 0});
    step(3000);
    EXPECT_EQ(currentTask(), "TaskBoosterLightning");
    EXPECT_TRUE(boosters().isPanelApplyVisible() && boosters().isCancelVisible() && !boosters().isApplyVisible());

    apply({0, 0});
    step(990);
    EXPECT_EQ(collected(FRUIT_RED), 0);
    step(60);
    EXPECT_EQ(collected(FRUIT_RED), 1) << "alone, it is struck after a second";
}

TEST_F(BoosterEffects, TheArrowsSweepTwoRowsInTurnUpToAClosedDoor) {
    play(withSpareMove("g r+chain3 y    r\n"
                       "b #        g    y\n"
                       "y g        b+<r g\n"
                       "r b        r    y"));
    strike(BOOSTER_FROZEN, {2, 1});
    std::vector<Slot> emptied;
    stepUntil(
        [&] {
            // Looks at the board after every step and notes a cell when it is first seen empty, so
            // the list keeps the order of the sweep.
            for (const Cell* cell : field().getAllCells())
                if (!cell->isWhiteCell() && !cell->fruit() && !std::count(emptied.begin(), emptied.end(), cell->slot()))
                    emptied.push_back(cell->slot());
            return currentTask() == "TaskFall";
        },
        TURN_LIMIT_MS);
    // Row 1 is swept over the hole at (1, 1) to its end; row 2 stops before the door at (2, 2), so
    // the two cells from there on stay.
    EXPECT_THAT(emptied, ElementsAre(Slot(0, 1), Slot(0, 2), Slot(1, 2), Slot(2, 1), Slot(3, 1)));
    EXPECT_EQ(marks(4, 4, [&](Slot slot) { return at(slot) && at(slot)->scoreBonus() == 1; }), "...x .... .... x...");
}

TEST_F(BoosterEffects, TheArrowSweepsOnlyTheBottomRowFromThere) {
    play(withSpareMove("r"));
    // Row 8 is the last one, so there is no row below it for a second arrow.
    strike(BOOSTER_FROZEN, {7, 8});
    runUntil("TaskFall");
    EXPECT_EQ(field().getAllFruits().size(), 2u);
}

TEST_F(BoosterEffects, TheTornadoSwapsAnyTwoElementsAndSetsNothingOff) {
    play(withSpareMove("rT g y\n"
                       "g  y b-"));
    // The two special pieces change places and are still whole; neither has swept anything.
    useBooster(BOOSTER_TORNADO, {{0, 0}, {2, 1}});
    EXPECT_EQ(board(2), kit::tidy("b- g y\n"
                                  "g  y rT"));
}

TEST_F(BoosterEffects, AMatchOfTheTornadoLeavesItsSpecialPieceOnTheSwappedCell) {
    play(withSpareMove("r g y g\n"
                       "r r b r"));
    // The red from (0, 0) lands on (2, 1) and completes four reds in row 1. Three cells are
    // emptied and the special piece stands where the red was put.
    strike(BOOSTER_TORNADO, {2, 1});
    runUntil("TaskFall");
    EXPECT_EQ(board(2), kit::tidy("b g y  g\n"
                                  ". . r| ."));
}

} // namespace
} // namespace game
