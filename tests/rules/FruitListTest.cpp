#include "rules/Slot.h"

#include <gtest/gtest.h>

using namespace game;

TEST(FruitList, TakesCodesApart) {
    const struct {
        int code, rank, color;
    } CASES[] = {{0, RANK_NONE, 0},     {6, RANK_NONE, 6},          {7, RANK_OTHER, 0},
                 {46, RANK_4H, 6},      {70, RANK_BOMB, 0},         {93, SPIRIT, 3},
                 {100, RANK_OTHER, 0},  {101, RANK_OTHER, 0},       {141, FLOWERS, 0},
                 {151, RANK_OTHER, 0},  {161, COLORED_CLOUD, 0},    {181, RANK_OTHER, 0},
                 {1001, RANK_OTHER, 1}, {2003, RANK_GRADATION2, 3}, {2061, RANK_OTHER, 1},
                 {3061, RANK_OTHER, 1}, {4003, RANK_STAMP, 3},      {-1, RANK_OTHER, 0},
                 {-9, RANK_OTHER, 0}};
    for (const auto& c : CASES) {
        EXPECT_EQ(rankFromType(c.code), c.rank) << c.code;
        EXPECT_EQ(colorFromType(c.code), c.color) << c.code;
    }
}

TEST(Slot, NeverWrapsAroundAnEdge) {
    EXPECT_EQ(Slot(8, 8).index(), 80);
    for (Slot off : {Slot(9, 0), Slot(3, -1), Slot::fromIndex(81), Slot(8, 2) + NEAR_RIGHT, Slot(0, 2) + NEAR_LEFT,
                     Slot() + NEAR_RIGHT_BOTTOM})
        EXPECT_FALSE(off);
    EXPECT_FALSE(isTogether(Slot(8, 0), Slot(0, 1)));

    SlotMap<int> map;
    map.set(Slot(), 7);
    EXPECT_EQ(map[Slot()], 0);
}
