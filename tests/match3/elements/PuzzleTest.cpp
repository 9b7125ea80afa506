/*
 * Checks a puzzle, a block of two by two cells whose petals each wait for pieces of a colour on
 * the cell they face. playWith() puts it at {1, 1} among known neighbours, hits feed its petals,
 * and awaited() reads what is still missing, side by side. Other tests follow the block as it
 * turns after a move and as it vanishes once its last petal is fed.
 */
#include "match3/elements/puzzle/Puzzle.h"

#include "engine/time/Clock.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"

using namespace game;

namespace {

/// Clockwise from the top right.
constexpr Slot SIDES[] = {{2, 0}, {3, 1}, {3, 2}, {2, 3}, {1, 3}, {0, 2}, {0, 1}, {1, 0}};
constexpr double TURN_MS = 350;

class Puzzles : public kit::LevelTest {
protected:
    // The extra text is a run of JSON members without outer braces. By default two puzzles are
    // asked for, so collecting the single one does not reach the goal.
    void playWith(const std::string& fruits, const std::string& extra = R"("victory": {"128": 2})") {
        play(withSpareMove(R"(r b      r r
                              b puzzle = r
                              y =      = g
                              g y      r y)"),
             R"({"elementsChances": {}, )" + extra +
                 R"(, "elementsConfig": [{"id": 128, "x": 1, "y": 1, "view": 1, "fruits": )" + fruits + "}]}");
    }
    Puzzle& puzzle() const { return *static_cast<Puzzle*>(at({1, 1})); }

    /// The colour that is awaited on each side, as digits.
    std::string awaited() const {
        std::string colors(std::size(SIDES), '0');
        // Petal 1 faces SIDES[0], and so on round the block. Colours are added to the digit "0",
        // so a side that waited for both 1 and 2 would show 3.
        for (size_t side = 0; side < colors.size(); ++side)
            for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color)
                if (puzzle().waitsFor(color, SIDES[side]))
                    colors[side] += color;
        return colors;
    }
};

} // namespace

TEST_F(Puzzles, OnlyAPieceOfItsColourOnTheCellThatItFacesFeedsAPetal) {
    // Petal 2 needs two pieces, so one hit leaves it waiting. The zero in petal 4 asks for
    // nothing.
    playWith(R"({"1": {"1": 1}, "2": {"1": 2}, "3": {"1": 1}, "4": {"2": 0, "1": 1}})");
    hit({3, 0});                     // a corner
    hit({3, 2});                     // green
    hit({2, 2}, RANK_T + COLOR_RED); // the block itself
    hit({3, 1});                     // one of two, although it is heard in two passes
    EXPECT_EQ(awaited(), "11110000");
    hit({2, 0});
    hit({2, 3}, NO_INITIATOR, BOOSTER_FIREBALL);
    EXPECT_EQ(awaited(), "01100000");
}

TEST_F(Puzzles, PetalsFaceTheirNewCellsWhenTheTurnHasBeenPlayed) {
    playWith(R"({"1": {"1": 1}, "2": {"2": 1}, "8": {"6": 1}})");
    swap({6, 8}, {7, 8});
    step(TURN_MS);
    EXPECT_EQ(awaited(), "12000006") << "a refused swap is no move";

    swap({8, 7}, {8, 8});
    EXPECT_EQ(awaited(), "12000006");
    step(TURN_MS);
    EXPECT_EQ(awaited(), "61200000");

    // Seven more turns complete the circle begun by the swap. They are called without a wait in
    // between, and one TURN_MS has to be enough for them.
    for (int turn = 1; turn < Puzzle::FRUITS_COUNT; ++turn)
        puzzle().rotate();
    step(TURN_MS);
    EXPECT_EQ(awaited(), "12000006");
}

TEST_F(Puzzles, TheLastPetalHoldsTheCascadeUntilThePuzzleHasVanished) {
    playWith(R"({"1": {"1": 1}})");
    const double before = nowMs();
    hit({2, 0});
    EXPECT_LT(nowMs() - before, 1000);
    EXPECT_THAT(takeTasks(), testing::ElementsAre("TaskRemoveOne@10", "TaskDelay@10", "TaskRemoveOne@10"));
    EXPECT_EQ(board(3), kit::tidy("r b . r\nb . . r\ny . . g"));
    EXPECT_EQ(collected(PUZZLE), 1);
}

TEST_F(Puzzles, OneThatVanishesDuringAPauseIsCollectedAfterIt) {
    playWith(R"({"1": {"1": 1}})");
    // The removal is queued by hand because hit() would run the cascade to its end, and the pause
    // has to fall inside the delay.
    game().taskManager()->addUrgentTask(make<TaskRemoveOne>(at({2, 0})), 10);
    game().skipStep();
    runUntil("TaskDelay");
    stepFrames(2);
    game().stop();
    step(6000);
    game().resume();
    settle();
    EXPECT_EQ(collected(PUZZLE), 1);
}

TEST_F(Puzzles, TakeThirtyPercentOfABossThatDoesNotAskForThem) {
    playWith(R"({"1": {"1": 1}})", R"("gameType": "boss", "bossHitPoints": 105, "victory": {"5": 1})");
    hit({2, 0});
    // Thirty percent of 105 is 31.5, and the fraction is dropped. The goal is colour 5, so the red
    // piece adds nothing.
    EXPECT_EQ(game().bonusSuperScore(), 31);
}
