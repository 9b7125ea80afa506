/*
 * Runs the win animation over a board frame by frame, checking how the scale wave spreads, when it
 * ends and what happens if the board goes first.
 */
#include "kit/BoardTest.h"
#include "match3/turn/FieldWinAnimation.h"

namespace game {
namespace {

using VictoryWave = kit::BoardTest;

TEST_F(VictoryWave, RunsToTheFarCornerAndGivesEveryElementItsSizeBack) {
    const FruitField& field = build("r gun g\n"
                                    "g b   amulet1\n"
                                    "r w   y");
    int ends = 0;
    const Ref<FieldWinAnimation> wave = FieldWinAnimation::play([&] { ++ends; });
    // Nine elements stand on the board; the gun and the amulet get no light.
    EXPECT_EQ(wave->count(), 7) << "only plain pieces light up";

    const auto scaleAt = [&](int x, int y) { return field.getFruitAt(Slot(x, y))->fruitScale(); };
    stepFrames(9);
    EXPECT_DOUBLE_EQ(scaleAt(0, 0), 1.2);
    EXPECT_GT(scaleAt(1, 0), 1);
    // The diagonal neighbour grows together with the straight one, so the wave moves in square
    // rings around the corner.
    EXPECT_EQ(scaleAt(1, 0), scaleAt(1, 1));
    EXPECT_EQ(scaleAt(2, 1), 1);
    stepFrames(12);
    for (const Slot slot : {Slot(2, 0), Slot(2, 2), Slot(0, 2)})
        EXPECT_DOUBLE_EQ(scaleAt(slot.x(), slot.y()), 1.2);

    // The end falls on frame 102 or 103, counted from the start.
    stepFrames(80);
    EXPECT_EQ(ends, 0);
    stepFrames(2);
    EXPECT_EQ(ends, 1);
    for (const Fruit* fruit : field.getAllFruits())
        EXPECT_DOUBLE_EQ(fruit->fruitScale(), 1);
    EXPECT_EQ(field.animationBackLayer()->count(), 0);
}

TEST_F(VictoryWave, EndsSilentlyWithItsBoard) {
    build("r g");
    FieldWinAnimation::play([] { ADD_FAILURE(); });
    stepFrames(10);
    leave();
    step(3000);
    EXPECT_EQ(FieldWinAnimation::play(), nullptr);
}

} // namespace
} // namespace game
