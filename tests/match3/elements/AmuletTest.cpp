/*
 * Plays small boards of amulets and compares what is left of them. A level is laid out from a
 * drawing, then disturbed by a swap or a direct hit, and the checks read the board and the goal
 * count. Amulets have three gradations: a match or a booster raises one step, and reaching the
 * third collects the piece.
 */
#include "kit/LevelTest.h"

#include "core/util/Printable.h"

using namespace game;

namespace {

constexpr const char* AMULET_GOAL = R"({"victory": {"126": 5}})";

struct Amulets : kit::LevelTest {
    int onBoard(int type) const { return static_cast<int>(field().getFruitsByType(type).size()); }
};

TEST_F(Amulets, AMatchOfAnyLengthRaisesTheMovedOneAndRemovesTheOthers) {
    for (const char* row : {"amulet1 g amulet1 b", "amulet1 g amulet1 amulet1"}) {
        // The swap brings the upper amulet down into the gap, so the rows become three or four
        // equal amulets.
        play(withSpareMove(concat("y amulet1 w v\n", row)), AMULET_GOAL);
        // The piece is held by pointer because the raise keeps the same object and changes its
        // type; looking it up by slot would not prove that.
        const Fruit* moved = at({1, 0});
        swap({1, 0}, {1, 1});
        EXPECT_EQ(moved->slot(), Slot(1, 1));
        EXPECT_EQ(moved->fruitType(), AMULET_2);
        EXPECT_EQ(onBoard(AMULET_1), 0);
        EXPECT_EQ(collected(AMULET), 0);
        hit({1, 1});
        EXPECT_EQ(onBoard(AMULET_2), 0) << "the match has used up its mark";
    }
}

TEST_F(Amulets, DifferentGradationsDoNotMatch) {
    play(withSpareMove("y amulet2 w\namulet1 g amulet1"));
    const std::string before = board();
    swap({1, 0}, {1, 1});
    EXPECT_EQ(board(), before);
}

TEST_F(Amulets, TheThirdGradationIsCollectedOnce) {
    const std::string drawing = withSpareMove("y amulet2 w\namulet2 g amulet2");
    play(drawing, AMULET_GOAL);
    swap({1, 0}, {1, 1});
    // The collected amulet still has a flight to finish; after it the animation layer must be
    // empty again.
    step(2000);
    EXPECT_EQ(collected(AMULET), 1);
    EXPECT_EQ(onBoard(AMULET_2) + onBoard(AMULET_3), 0);
    EXPECT_EQ(field().animationLayer()->count(), 0);

    play(drawing, R"({"gameType": "boss", "bossHitPoints": 70, "victory": {"126": 1}})");
    swap({1, 0}, {1, 1});
    EXPECT_EQ(game().bonusSuperScore(), 3);
}

TEST_F(Amulets, AStrongChainInTheMatchPreventsTheRaise) {
    play(withSpareMove("y amulet1 w\namulet1+chain2 g amulet1"));
    swap({1, 0}, {1, 1});
    // The chained amulet loses one of its two chain layers and stays as it was, while its two
    // partners are removed without a raise.
    EXPECT_EQ(onBoard(AMULET_2), 0);
    EXPECT_EQ(onBoard(AMULET_1), 1);
    EXPECT_EQ(field().getCellAt({0, 1})->chainLife(), 1);
}

TEST_F(Amulets, BoostersRaiseThemAndExplosionsPassThemBy) {
    const struct {
        const char* before;
        int initiator, booster;
        const char* after;
    } CASES[] = {
        {"amulet1+ice2", NO_INITIATOR, BOOSTER_FIREBALL, "amulet2+ice2"},
        {"amulet1", NO_INITIATOR, BOOSTER_FROZEN, "amulet2"},
        {"amulet2+ice2", NO_INITIATOR, BOOSTER_LIGHTING, ".+ice1"},
        {"amulet1+ice2", NO_INITIATOR, NO_BOOSTER, ".+ice2"},
        {"amulet2+ice2", NO_INITIATOR, NO_BOOSTER, ".+ice1"},
        {"amulet1", RANK_4H + 1, NO_BOOSTER, "amulet1"},
        {"amulet1", RANK_4V + 2, NO_BOOSTER, "amulet1"},
        {"amulet1", RANK_T + 3, NO_BOOSTER, "amulet1"},
        {"amulet2", RANK_L + 4, NO_BOOSTER, "amulet2"},
        {"amulet2", FRUIT_VIOLET_S, NO_BOOSTER, "amulet2"},
        {"amulet2", FRUIT_S_S, NO_BOOSTER, "amulet2"},
        {"amulet2", GUN, NO_BOOSTER, "amulet2"},
    };
    for (const auto& each : CASES) {
        SCOPED_TRACE(concat(each.before, " hit by ", each.initiator, ", booster ", each.booster));
        play(withSpareMove(each.before), AMULET_GOAL);
        // Worked out before the hit, which may remove the piece. The rows for amulet2+ice2 leave
        // the same board with and without a booster, and just the collected count tells them
        // apart.
        const bool completes = at({0, 0})->gradation() == 2 && each.booster != NO_BOOSTER;
        hit({0, 0}, each.initiator, each.booster);
        EXPECT_EQ(board(1), kit::tidy(each.after));
        EXPECT_EQ(collected(AMULET), completes ? 1 : 0);
    }
}

} // namespace
