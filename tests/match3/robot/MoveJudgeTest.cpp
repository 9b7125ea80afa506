/*
 * Checks how MoveJudge rates a swap. The tests play small levels that differ in one detail and
 * compare the worth of the same swap, so what counts is the order of the numbers and not their
 * size.
 */
#include "standin/MoveJudge.h"

#include "core/util/Printable.h"
#include "kit/LevelTest.h"

namespace game {
namespace {

class Judging : public kit::LevelTest {
protected:
    /// Of swapping down the green piece in the top left corner, which completes the second row. What is below that
    /// row, and the keys, differ from case to case.
    double worth(std::string_view below, std::string_view keys) {
        // The swap brings green down to {0, 1} and clears {0, 1} to {2, 1}. The text below starts
        // at row 2, and the keys come without their outer braces.
        play(withSpareMove(concat("g y b y\nb g g r\n", below)), concat("{", keys, "}"));
        return MoveJudge(game()).worthOfSwap({0, 0}, {0, 1});
    }
};

TEST_F(Judging, ABombCountsTheMoreTheSoonerItGoesOff) {
    const auto withCounter = [this](int ticks) {
        play(withSpareMove("gBomb y b\nb g g"),
             concat(R"({"elementsConfig": [{"id": 74, "x": 0, "y": 0, "lifeCount": )", ticks, "}]}"));
        const MoveJudge judge(game());
        // A swap in the far corner does not touch the bomb, so it cannot defuse it.
        EXPECT_FALSE(judge.defuses({8, 7}, {8, 8}));
        return std::pair(judge.worthOfSwap({0, 0}, {0, 1}), judge.defuses({0, 0}, {0, 1}));
    };
    const auto [calm, seenEarly] = withCounter(14);
    const auto [urgent, seenLate] = withCounter(2);
    // With 2 ticks left the same match has to be worth more than three times what it is with 14,
    // and only then does it count as defusing.
    EXPECT_GT(urgent, 3 * calm);
    EXPECT_TRUE(seenLate && !seenEarly);
}

TEST_F(Judging, ABallCountsByTheCellsOfItsRoadThatAreCleared) {
    const auto withRoad = [this](std::string_view cells) {
        return worth("ball y b", concat(R"("victory": {"201": 1}, "elementsConfig": [{"id": 201, "x": 0, "y": 2,
                                           "config": [{"x": 0, "y": 2}, )",
                                        cells, "]}]"));
    };
    // The ball starts at {0, 2}. This road reaches the cleared {1, 1}, but its next cell {1, 2} is
    // not cleared, so the ball adds nothing. The second road has one cleared cell ahead, the third
    // has two.
    const double away = withRoad(R"({"x": 1, "y": 2}, {"x": 1, "y": 1})");
    const double across = withRoad(R"({"x": 0, "y": 1}, {"x": 0, "y": 0})");
    const double along = withRoad(R"({"x": 0, "y": 1}, {"x": 1, "y": 1})");
    EXPECT_DOUBLE_EQ(away, worth("y y b", R"("victory": {"201": 1})"));
    EXPECT_GT(across, away);
    EXPECT_GT(along, across);
}

TEST_F(Judging, AGunCountsByWhatItPointsAtAndHowSoonItFires) {
    const auto withGun = [this](std::string_view settings) {
        return worth("y gun b cloud1 cloud1",
                     concat(R"("victory": {"106": 2}, "elementsConfig": [{"x": 1, "y": 2, )", settings, "}]"));
    };
    // The gun lies under the cleared {1, 1} and colour 4 is the green of the match. At 90 it
    // points right, at the clouds; at 270 it points away from them.
    const double atClouds = withGun(R"("4": 1, "angle": 90)");
    const double halfLoaded = withGun(R"("4": 2, "angle": 90)");
    const double otherColour = withGun(R"("1": 1, "angle": 90)");
    EXPECT_GT(atClouds, withGun(R"("4": 1, "angle": 270)") + 2);
    EXPECT_GT(atClouds, halfLoaded);
    EXPECT_GT(halfLoaded, otherColour);
}

TEST_F(Judging, AMatchBesideAHiveCatchesNoBee) {
    const char* goal = R"("victory": {"116": 3})";
    // A hive next to the match has to add nothing to the plain worth, while a bee in the same cell
    // does.
    const double plain = worth("y b y\nb y b", goal);
    EXPECT_DOUBLE_EQ(worth("y hive y\nb = b", goal), plain);
    EXPECT_GT(worth("y bee y\nb y b", goal), plain);
}

} // namespace
} // namespace game
