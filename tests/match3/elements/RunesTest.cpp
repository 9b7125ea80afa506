/*
 * Checks that runes withstand hits and leave the board through exits alone, unless something holds
 * them.
 */
#include "kit/LevelTest.h"

using namespace game;
using Runes = kit::LevelTest;

TEST_F(Runes, OutlastExplosionsAndBoosters) {
    play(withSpareMove("air"));
    hit({0, 0}, RANK_4H + COLOR_RED);
    hit({0, 0}, GUN);
    hit({0, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
    EXPECT_EQ(board(1), "air\n");
}

TEST_F(Runes, FallOntoAnExitAndAreCollectedOneAfterTheOther) {
    // The swap completes a red row at the bottom. Its removal frees the exit cell, fire drops onto
    // it and leaves, and air follows the same way.
    play(withSpareMove("air # #\nfire # r\nr+@exit r g"),
         R"({"elementsChances": {}, "victory": {"101": 2, "103": 2}})");
    swap({2, 1}, {2, 2});
    EXPECT_EQ(collected(RUNE_AIR), 1);
    EXPECT_EQ(collected(RUNE_FIRE), 1);
    EXPECT_TRUE(field().getAllRunes().empty());
}

TEST_F(Runes, WhatCannotLeaveByAnExitStaysAndTheTurnEnds) {
    const std::pair<const char*, bool> CASES[] = {
        {"air+@exit", true},         {"air+@ballExit", true},     {"air+chain1+@exit", true},
        {"air+chain2+@exit", false}, {"air+maple1+@exit", false}, {"air+<>^_b+@exit", false},
        {"butterfly1+@exit", false}, {"r+@exit", false},
    };
    // Starting the level is enough to let a rune go. With no chances given nothing refills the
    // slot, so an empty one means that it left.
    for (const auto& [word, leaves] : CASES) {
        play(withSpareMove(word), R"({"elementsChances": {}})");
        EXPECT_EQ(at({0, 0}) == nullptr, leaves) << word;
    }
}

TEST_F(Runes, ABallOnARuneExitBeforeTheEndOfItsRoadStays) {
    // The exit lies on the first of two road cells, so the ball still has a step to go.
    play(withSpareMove("ball+@exit r"),
         R"({"elementsConfig": [{"id": 201, "x": 0, "y": 0, "config": [{"x": 0, "y": 0}, {"x": 1, "y": 0}]}]})");
    EXPECT_EQ(board(1), kit::tidy("ball+@exit r"));
}
