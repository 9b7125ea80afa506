/*
 * Checks that a stamped piece counts both as a stamp and as a piece of its colour.
 */
#include "kit/LevelTest.h"

using namespace game;

namespace {

using Stamps = kit::LevelTest;

constexpr const char* STAMP_IN_A_ROW = "rStamp g r\n"
                                       "b      r y";

TEST_F(Stamps, CountOnceAsAStampAndOnceForTheirColor) {
    // New pieces come in colours 3 to 5, so no red one can fall in and push the red count past
    // three.
    play(withSpareMove(STAMP_IN_A_ROW),
         R"({"victory": {"123": 5, "1": 50}, "elementsChances": {"3": 1, "4": 1, "5": 1}})");
    // The reference keeps the piece alive after its removal, so that it can still be asked whether
    // it was disposed.
    const Ref<Fruit> stamp = at({0, 0});
    swap({1, 1}, {1, 0});
    step(2000);
    EXPECT_EQ(collected(STAMP), 1);
    EXPECT_EQ(collected(FRUIT_RED), 3);
    EXPECT_TRUE(stamp->disposed());
    EXPECT_TRUE(screen().flyingFruits().empty());
}

TEST_F(Stamps, HitTheBossApartFromTheirPiece) {
    play(withSpareMove("rStamp"), R"({"gameType": "boss", "bossHitPoints": 50, "victory": {"123": 1, "1": 1}})");
    hit({0, 0});
    // One hit strikes twice, as stamp and as red, and both counters show 2, which makes 4.
    EXPECT_EQ(collected(STAMP) + collected(FRUIT_RED), 2 * 2) << "both weapons show the same two hits";
    EXPECT_EQ(board(1), ".\n");
}

TEST_F(Stamps, TheFlightReportsTheStampGoalWhateverTheColor) {
    play(withSpareMove("bStamp"));
    std::vector<int> reported;
    at({0, 0})->playMatchCollect({}, [&](Sprite*, int type) { reported.push_back(type); });
    step(2000);
    EXPECT_EQ(reported, std::vector{STAMP});
}

} // namespace
