#include "kit/LevelTest.h"
#include "match3/turn/goals/VictoryCondition.h"

using namespace game;
using BoardInPlay = kit::LevelTest;

TEST_F(BoardInPlay, AHitOnACoveredCellBecomesARemovalOfTheLargeElement) {
    play(withSpareMove("puzzle =\n= =+fog"));
    hit(Slot(1, 1));
    EXPECT_THAT(takeTasks(), testing::Contains("TaskRemoveOne@11"));
    EXPECT_TRUE(field().getCellAt(Slot(1, 1))->isDarkness());
}

TEST_F(BoardInPlay, AllDoorsCountAsOpenOnceTheLevelIsWon) {
    play(withSpareMove("r+<>^_b g"), R"({"victory": {"1": 1}})");
    const Slot inside(0, 0), outside(1, 0);
    EXPECT_FALSE(field().isDoorOpen(inside, outside));
    game().victoryCondition()->change(FRUIT_RED);
    ASSERT_TRUE(game().isGameWin());
    EXPECT_TRUE(field().isDoorOpen(inside, outside));
    EXPECT_FALSE(field().isCloseDoor(inside, {NEAR_RIGHT}));
    EXPECT_FALSE(field().getCellAt(inside)->isCloseAllDoors());
}
