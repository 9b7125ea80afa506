/*
 * Checks rules that need a running level: hits on covered cells, doors after a win, random draws
 * while the player thinks, and cells under large elements.
 */
#include "engine/base/Random.h"
#include "kit/LevelTest.h"
#include "match3/play/VictoryCondition.h"

using namespace game;
using BoardInPlay = kit::LevelTest;

TEST_F(BoardInPlay, AHitOnACoveredCellBecomesARemovalOfTheLargeElement) {
    play(withSpareMove("puzzle =\n= =+fog"));
    hit(Slot(1, 1));
    EXPECT_THAT(takeTasks(), testing::Contains("TaskRemoveOne@11"));
    // The hit goes to the large element and leaves the fog on this cell.
    EXPECT_TRUE(field().getCellAt(Slot(1, 1))->isDarkness());
}

TEST_F(BoardInPlay, AllDoorsCountAsOpenOnceTheLevelIsWon) {
    play(withSpareMove("r+<>^_b g"), R"({"victory": {"1": 1}})");
    const Slot inside(0, 0), outside(1, 0);
    EXPECT_FALSE(field().isDoorOpen(inside, outside));
    EXPECT_TRUE(field().getCellAt(inside)->hasDoor(NEAR_TOP));
    EXPECT_FALSE(field().getCellAt(outside)->hasDoor(NEAR_LEFT)) << "the line belongs to its neighbour";
    // The goal is a single red piece, so this one change wins the level.
    game().victoryCondition()->change(FRUIT_RED);
    ASSERT_TRUE(game().isGameWin());
    EXPECT_TRUE(field().isDoorOpen(inside, outside));
    EXPECT_FALSE(field().isCloseDoor(inside, {NEAR_RIGHT}));
    EXPECT_FALSE(field().getCellAt(inside)->isCloseAllDoors());
    EXPECT_FALSE(field().getCellAt(inside)->hasDoor(NEAR_TOP));
}

TEST_F(BoardInPlay, HintsAndIdlingDrawNothingFromTheRules) {
    // Starts the same level from the same seed and returns the next random number. Equal results
    // with and without waiting prove that hints and idling took nothing from the shared generator,
    // which would change later play.
    const auto nextDraw = [this](double thinkingMs) {
        seedRandom(1);
        play(withSpareMove("r+ice1 g b"));
        step(thinkingMs);
        return eng::random();
    };
    EXPECT_EQ(nextDraw(0), nextDraw(2 * ITEM_HINT_DELAY_MS));
}

TEST_F(BoardInPlay, NothingIsPlacedUnderALargeElement) {
    play(withSpareMove("hive\nair+@exit"));
    EXPECT_EQ(at(Slot(0, 1)), nullptr);
    EXPECT_EQ(complaints("a larger one covers"), 1);
}
