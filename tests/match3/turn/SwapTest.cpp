#include "kit/LevelTest.h"

#include "engine/input/Input.h"
#include "engine/time/App.h"
#include "engine/time/Run.h"
#include "standin/BoardInspection.h"
#include "standin/Finger.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

using Swaps = kit::LevelTest;

/// Blue pieces come in, and can meet nothing of their colour.
constexpr const char* SWAPPABLE = "y g y\n"
                                  "r w r\n"
                                  "g r g";

TEST_F(Swaps, AMoveRunsSwapRemovalsFallAndTheCycleInThatOrder) {
    start(withSpareMove(SWAPPABLE), R"({"elementsChances": {"4": 1, "5": 1, "6": 1}})");
    settle();
    std::vector<std::string> tasks = takeTasks(true);
    EXPECT_THAT(tasks, ElementsAre("TaskFall@0", "TaskFindAllCombinations@0", "TaskCheckVictory@0",
                                   "TaskCheckShuffle@0", "TaskCheckLose@0", "TaskWait@0"));

    swap({1, 2}, {1, 1});
    tasks = takeTasks(true);
    EXPECT_THAT(std::vector(tasks.begin(), tasks.begin() + 8),
                ElementsAre("TaskSwap@10", "TaskFindAllCombinations@10", "TaskRemove3@11", "TaskRemoveOne@12",
                            "TaskRemoveOne@12", "TaskRemoveOne@12", "TaskFall@10", "TaskFindAllCombinations@10"));
    EXPECT_THAT(
        std::vector(tasks.end() - 5, tasks.end()),
        ElementsAre("TaskFinishStep@0", "TaskCheckVictory@0", "TaskCheckShuffle@0", "TaskCheckLose@0", "TaskWait@0"));
    EXPECT_EQ(collected(FRUIT_RED), 3);
    EXPECT_EQ(left(), 19);
    EXPECT_EQ(findFlaw(field()), "");
}

TEST_F(Swaps, OnlyTheTornadosInATutorialIsInstantAndNoMove) {
    for (const auto& [byTornado, taught, instant] :
         {std::tuple{true, true, true}, {true, false, false}, {false, true, false}}) {
        SCOPED_TRACE(testing::Message() << byTornado << taught);
        play(withSpareMove(SWAPPABLE), R"({"elementsChances": {"4": 1, "5": 1, "6": 1}})");
        tutorial().shown = taught;
        tutorial().touchable = {{1, 2}, {1, 1}};
        if (byTornado)
            field().lastSwapByBoosterID = BOOSTER_TORNADO;
        const Fruit* moved = at({1, 2});
        Finger::drag({1, 2}, {1, 1});
        stepFrames(5);
        EXPECT_EQ(moved->slot() != Slot(1, 2), instant);
        settle();
        EXPECT_EQ(collected(FRUIT_RED), 3);
        EXPECT_EQ(left(), instant ? 20 : 19);
        EXPECT_EQ(findFlaw(field()), "");
        tutorial().shown = false;
    }
}

TEST_F(Swaps, OneWithoutAMatchBouncesBackAndCostsNothing) {
    play(SWAPPABLE);
    const std::string before = board();
    swap({0, 0}, {1, 0});
    EXPECT_THAT(takeTasks(), ElementsAre("TaskFakeSwap@10"));
    EXPECT_EQ(board(), before);
    EXPECT_EQ(left(), 20);
    EXPECT_EQ(findFlaw(field()), "");
}

TEST_F(Swaps, TapsSelectAndASecondTapOnANeighbourSwaps) {
    play(SWAPPABLE);
    const std::pair<Slot, Slot> tapsAndFocus[] = {
        {{0, 0}, {0, 0}}, {{0, 0}, {}}, {{0, 1}, {0, 1}}, {{5, 5}, {0, 1}}, {{1, 2}, {1, 2}}};
    for (const auto& [tapped, focus] : tapsAndFocus) {
        tap(tapped);
        EXPECT_EQ(field().focusCell(), focus) << tapped.toString();
    }
    EXPECT_THAT(takeTasks(), IsEmpty());
    tap({1, 1});
    EXPECT_THAT(takeTasks(), Contains("TaskSwap@10"));
    EXPECT_FALSE(field().focusCell());
}

TEST_F(Swaps, AMouseThatSlipsOverTheEdgeSwapsThoughItHardlyMoved) {
    play(withSpareMove(SWAPPABLE));
    const Point edge = field().toGlobal(Slot(1, 2).corner() + Point{HALF_CELL, 0});
    input().down(Input::MOUSE, edge.x, edge.y + 4);
    input().up(Input::MOUSE, edge.x + 9, edge.y - 4);
    settle();
    EXPECT_EQ(left(), 19);
}

TEST_F(Swaps, AFlickGoesWhereItPointsWhereverTheNextFramesFindTheFinger) {
    const struct {
        const char* flick;
        std::vector<Point> frames; ///< in cells, from the corner of the one that it begins on
    } CASES[] = {
        {"past the neighbour", {{0.5, 0.5}, {0.5, -1.5}}},
        {"off the board", {{0.5, 0.5}, {0.7, -3.5}}},
        {"past a neighbour's corner", {{0.1, 0.1}, {-0.2, -1.7}}},
        {"brushing the cell beside it", {{0.02, 0.2}, {-0.03, 0.05}, {-0.3, -1.8}}},
        {"turning back", {{0.5, 0.5}, {0.6, -1.4}, {0.5, 0.5}}},
        {"trembling over the edge at first", {{0.5, 0.01}, {0.54, -0.01}, {0.55, -0.2}}},
    };
    for (const auto& [flick, frames] : CASES) {
        SCOPED_TRACE(flick);
        play(withSpareMove(SWAPPABLE));
        for (const Point& place : frames) {
            const Point finger = field().toGlobal(Slot(1, 2).corner() + place * CELL_WIDTH);
            &place == &frames.front() ? input().down(Input::FINGER, finger.x, finger.y)
                                      : input().move(Input::FINGER, finger.x, finger.y);
            stepFrames(1);
        }
        input().up(Input::FINGER);
        settle();
        EXPECT_EQ(left(), 19);
    }
}

TEST_F(Swaps, AHandThatRestsOnTheBoardMakesNone) {
    play(withSpareMove(SWAPPABLE));
    const auto touch = [&](int id, Slot slot) {
        const Point place = field().toGlobal(slot.center());
        input().down(id, place.x, place.y);
        stepFrames(1);
        return place;
    };
    const Point hand = touch(Input::FINGER + 1, {1, 0});
    touch(Input::FINGER, {1, 2});
    input().move(Input::FINGER + 1, hand.x, hand.y + 2);
    stepFrames(1);
    input().up(Input::FINGER + 1);
    settle();
    EXPECT_THAT(takeTasks(), IsEmpty());
}

TEST_F(Swaps, AreRefusedByCoversDoorsObstaclesAndTheTutorial) {
    for (const char* middle : {"w+chain1", "w+fog", "w+maple1", "w+_r", "cloud1"}) {
        play(withSpareMove(std::string("y g y\nr ") + middle + " r\ng r g"));
        swap({1, 2}, {1, 1});
        swap({1, 1}, {1, 2});
        EXPECT_THAT(takeTasks(), IsEmpty()) << middle;
    }

    tutorial().shown = true;
    tutorial().touchable = {{1, 2}};
    play(SWAPPABLE);
    swap({1, 2}, {1, 1});
    EXPECT_THAT(takeTasks(), IsEmpty());
    tutorial().touchable.insert({1, 1});
    swap({1, 2}, {1, 1});
    EXPECT_EQ(left(), 19);
}

TEST_F(Swaps, AHintComesAfterFiveSecondsAndGoesWithTheWait) {
    play(SWAPPABLE);
    const auto hinted = [&] { return field().countFruits([](const Fruit& fruit) { return fruit.isHintState(); }); };
    step(4900);
    EXPECT_EQ(hinted(), 0);
    step(200);
    EXPECT_EQ(hinted(), 3);
    game().stop();
    EXPECT_EQ(hinted(), 0);
}

TEST_F(Swaps, AFallWaitsWhileTheApplicationIsInTheBackground) {
    play(withSpareMove(SWAPPABLE));
    const Fruit* top = at({0, 0});
    Finger::drag({1, 2}, {1, 1});
    runUntil("TaskFall");
    stepFrames(4);
    const double y = top->y();
    ASSERT_GT(y, 0);
    app().setBackground(true);
    step(10'000);
    app().setBackground(false);
    stepFrames(1);
    EXPECT_GT(top->y(), y);
    EXPECT_LT(top->y(), y + CELL_WIDTH / 4);
}

} // namespace
} // namespace game
