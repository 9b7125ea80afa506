#include "core/GameConstants.h"
#include "rules/FruitList.h"

#include <gtest/gtest.h>

#include <map>

namespace game {
namespace {

// The scores lie in a lower room, which has to repeat the codes.
TEST(SpecialScore, ExactlyTheGoalCodesScore) {
    std::map<int, int> scores = {{BEE, 500}, {AMULET, 500}, {JEWEL, 500}, {HONEYCOMB, 50}, {FOG, 50}};
    for (const int type : {SPIRIT, BUTTERFLY, CLOUD, COLORED_CLOUD, BASKET, GRID, ICE_BLOCK, FLOWERS, VOODOO})
        scores[type] = 100;
    for (int type = 0; type < 300; ++type)
        EXPECT_EQ(GameConstants::getSpecialFruitScore(type), scores[type]) << type;
}

} // namespace
} // namespace game
