/*
 * Lays balls on one or two rows, gives them roads in the level settings and compares where they
 * come to rest. A ball follows the listed cells as long as the next one is free, and is collected
 * at the last one. Rolling starts with the level itself if the way is open, otherwise once a hit
 * has cleared it.
 */
#include "core/util/Printable.h"
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/TaskManager.h"

namespace game {
namespace {

/// The entry of a ball whose road runs along the top row.
std::string road(int from, int to) {
    std::string steps;
    // Stops before the last cell, which is added after the loop without a trailing comma. road(2,
    // 0) lists x = 2, 1 and then 0, so roads can run either way.
    for (int x = from; x != to; x += to > from ? 1 : -1)
        steps += concat(R"({"x":)", x, R"(,"y":0},)");
    return concat(R"({"id":201,"y":0,"x":)", from, R"(,"config":[)", steps, R"({"y":0,"x":)", to, "}]}");
}

class Balls : public kit::LevelTest {
protected:
    /// Nothing enters the board.
    void playWith(std::string_view drawing, const std::string& balls) {
        // The goal of 9 is more than these tests collect, so no victory interrupts them. Several
        // entries must come joined by commas, and an empty string means no ball has a road.
        play(withSpareMove(drawing), R"({"elementsChances":{},"victory":{"201":9},"elementsConfig":[)" + balls + "]}");
    }
};

TEST_F(Balls, ABallRollsAsFarAsItsRoadIsEmptyAndIsCollectedAtItsEnd) {
    playWith("ball r . . g .", road(0, 5));
    // Frees cell 1, so the ball passes 1, 2 and 3 and stops before the green piece at 4.
    hit({1, 0});
    EXPECT_EQ(board(1), ". . . ball g .\n");
    EXPECT_EQ(at({3, 0})->position(), Slot(3, 0).corner());
    hit({4, 0});
    EXPECT_EQ(board(1), ". . . . . .\n");
    EXPECT_EQ(collected(BALL), 1);
}

TEST_F(Balls, OneThatArrivesUnderLeavesIsCollectedAllTheSame) {
    playWith("ball r .+maple3", road(0, 2));
    hit({1, 0});
    EXPECT_EQ(board(1), ". . .\n");
    EXPECT_EQ(collected(BALL), 1);
}

TEST_F(Balls, WhatStopsAndWhatMovesThem) {
    const struct {
        const char* why;
        const char* before;
        std::string balls;
        const char* after;
    } CASES[] = {
        {"the one ahead rolls first", "ball ball . . g", road(0, 4) + "," + road(1, 4), ". . ball ball g"},
        {"head-on", "ball . ball", road(0, 2) + "," + road(2, 0), ". ball ball"},
        {"a hole", "ball . # .", road(0, 3), ". ball # ."},
        {"a road off the board", "ball . g", road(0, -2), "ball . g"},
        {"no road", "ball . g", "", "ball . g"},
        {"a ball exit", "ball .+@ballExit g .", road(0, 3), ". .+@ballExit g ."},
        {"a rune exit is none of theirs", "ball .+@exit g .", road(0, 3), ". ball+@exit g ."},
    };
    for (const auto& test : CASES) {
        SCOPED_TRACE(test.why);
        // No hit is needed here: the balls roll as the level starts. In the first case the front
        // ball goes from 1 to 3, then the rear one from 0 to 2.
        playWith(test.before, test.balls);
        EXPECT_EQ(board(1), kit::tidy(test.after));
    }
}

TEST_F(Balls, ABallDoesNotRollIntoTheLowerCellOfAHive) {
    playWith("#    hive\n"
             "ball = .",
             R"({"x":0,"y":1,"config":[{"x":0,"y":1},{"x":1,"y":1},{"x":2,"y":1}]})");
    EXPECT_EQ(board(2), "# hive\nball = .\n");
}

TEST_F(Balls, ARollThatItsLevelLeftBehindDoesNotHoldTheNext) {
    playWith("ball r . g", road(0, 3));
    game().taskManager()->addTask(make<TaskRemoveOne>(at({1, 0})));
    game().skipStep();
    runUntil("TaskBallMove");
    // Leaves the ball in the middle of its roll when the next level replaces this one.
    step(200);
    playWith("ball r . g", road(0, 3));
    hit({1, 0});
    EXPECT_EQ(board(1), ". . ball g\n");
}

} // namespace
} // namespace game
