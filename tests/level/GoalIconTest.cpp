#include "level/GoalIcon.h"

#include "kit/Packs.h"
#include "rules/FruitList.h"

namespace game {
namespace {

using GoalIcons = kit::BoardArtTest;

TEST_F(GoalIcons, ExistForEveryGoalThatALevelMayName) {
    for (int type = 1; type < RANK_STAMP; ++type)
        if (varifyVictory(type) &&
            (type < RANK_GRADATION1 || isOneOf(rankFromType(type), RANK_GRADATION2, RANK_GRADATION3)))
            EXPECT_GT(goalIcon(type, Shape::None)->width(), 30) << type;
    for (const Shape shape : {Shape::Line3, Shape::Line4, Shape::Line5, Shape::L, Shape::T})
        for (int color = COLOR_NONE; color <= COLOR_COUNT; ++color)
            EXPECT_GT(goalIcon(color, shape)->width(), 30) << shapeName(shape) << " " << color;
}

} // namespace
} // namespace game
