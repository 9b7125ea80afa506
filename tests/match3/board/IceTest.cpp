#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/board/covers/CellIceEffect.h"
#include "match3/board/covers/TaskWaitIceCollect.h"
#include "standin/Finger.h"

#include <gmock/gmock.h>

using namespace game;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

namespace {

constexpr double COLLECT_MS = 3000;

class Ice : public kit::LevelTest {
protected:
    CellIceEffect& ice(Slot slot) const { return *field().getCellAt(slot)->iceEffect(); }
};

} // namespace

TEST_F(Ice, AGroupIsCollectedTogetherAndCountsOnce) {
    play(withSpareMove("r+ice1 g+ice1 b+ice1 # y+ice2"),
         R"({"victory": {"112": 9}, "icesConfig": [{"x": 0, "y": 0, "union": [0, 1, 2, 2, 3]}]})");
    EXPECT_EQ(complaints("duplicate union"), 1);
    for (const int x : {0, 2, 4})
        hit({x, 0});
    step(COLLECT_MS);
    EXPECT_EQ(collected(ICE_BLOCK), 0);
    EXPECT_TRUE(ice({0, 0}).isCollectState() && ice({0, 0}).isIdle());
    EXPECT_FALSE(ice({1, 0}).isIdle()) << "it has no vine before its first hit";

    hit({1, 0});
    step(COLLECT_MS);
    EXPECT_EQ(collected(ICE_BLOCK), 1);
    for (const int x : {0, 1, 2}) {
        EXPECT_TRUE(ice({x, 0}).disposed());
        EXPECT_EQ(ice({x, 0}).isMainEffect(), x == 1);
    }
    EXPECT_EQ(ice({4, 0}).hitsLeft(), 1);
}

TEST_F(Ice, HoldsTheTurnOnlyForAFlowerThatMayDecideTheLevel) {
    const struct {
        int moves;
        int goal;
        bool waits;
    } cases[] = {{4, ICE_BLOCK, false}, {3, ICE_BLOCK, true}, {3, FRUIT_BLUE, false}};
    for (const auto& c : cases) {
        play(withSpareMove("r+ice1"), concat(R"({"moveLimit": )", c.moves, R"(, "victory": {")", c.goal, R"(": 9}})"));
        hit({0, 0});
        EXPECT_EQ(testing::Matches(Contains(HasSubstr("TaskWaitIceCollect")))(takeTasks(true)), c.waits);
        EXPECT_EQ(collected(ICE_BLOCK), c.waits);
        step(COLLECT_MS);
        EXPECT_TRUE(ice({0, 0}).disposed());
    }
}

TEST_F(Ice, TheMatchAndTheShotThatItSetsOffPlayToTheirEndWhileTheFlowerFlies) {
    for (const char* row : {"r+ice1 r y b", "r r+ice1 y b"}) {
        play(withSpareMove(concat("b g r g\n", row, "\ngun b g y")),
             R"({"elementsChances": {}, "moveLimit": 3, "victory": {"112": 9},
                 "elementsConfig": [{"x": 0, "y": 2, "1": 1, "angle": 90}]})");
        Finger::drag({2, 1}, {2, 0});
        runUntil("TaskWaitIceCollect");
        EXPECT_EQ(board(3), kit::tidy(". . . .\nb . . g\ngun g y b"));
    }
}

TEST_F(Ice, TheFlowerOfTheLastMoveWinsTheLevel) {
    play("r+ice1 r g r", R"({"moveLimit": 1, "victory": {"112": 1}})");
    swap({3, 0}, {2, 0});
    EXPECT_TRUE(game().isGameWin());
    EXPECT_THAT(takeTasks(), Not(Contains(HasSubstr("TaskLose"))));
}

TEST_F(Ice, AWaitThatIsOverBeforeItBeginsHoldsNothingUp) {
    play(withSpareMove("r"));
    const auto wait = make<TaskWaitIceCollect>();
    wait->finish();
    run(wait);
    EXPECT_EQ(currentTask(), "TaskWait");
}

TEST_F(Ice, TheWaitSurvivesAPauseAndEndsWithItsLevel) {
    for (const bool restart : {false, true}) {
        play(withSpareMove("r+ice1 r g r"), R"({"moveLimit": 3, "victory": {"112": 9}})");
        Finger::drag({3, 0}, {2, 0});
        runUntil("TaskWaitIceCollect");
        stepFrames(2);
        restart ? game().restartLevel() : game().stop();
        step(COLLECT_MS);
        if (!restart)
            game().resume();
        settle();
        EXPECT_EQ(collected(ICE_BLOCK), restart ? 0 : 1);
        EXPECT_EQ(complaints("No task manager"), 0);
    }
}
