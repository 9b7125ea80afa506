/*
 * Plays small levels and counts the Flourish objects in the field's animation layer after matches,
 * hits and boosters. Each case stops at a moment when the bursts should be visible, or steps on
 * until they should be gone. The last test looks instead at the order of pictures within a line
 * piece.
 */
#include "match3/animations/Flourish.h"

#include "core/util/Printable.h"
#include "kit/LevelTest.h"
#include "kit/Packs.h"
#include "standin/Finger.h"

namespace game {
namespace {

class Flourishes : public kit::LevelTest {
protected:
    Flourishes() : LevelTest(kit::withPacks({.backend = Backend::Null})) { kit::loadBoardPacks(); }

    std::ptrdiff_t shown() const {
        return std::ranges::count_if(field().animationLayer()->children(),
                                     [](const Ref<DisplayObject>& child) { return child.as<Flourish>() != nullptr; });
    }
    std::ptrdiff_t shownAt(Slot slot) const {
        return std::ranges::count_if(field().animationLayer()->children(), [slot](const Ref<DisplayObject>& child) {
            return child.as<Flourish>() && child->position() == slot.center();
        });
    }
};

TEST_F(Flourishes, EveryPieceOfAMatchBurstsOnce) {
    // A five-match flashes its pieces three times over.
    for (const auto& [row, pieces] : {std::pair{"r r g b y", 3}, {"r r g r r", 5}, {"rFrog r g b y", 3}}) {
        SCOPED_TRACE(row);
        play(withSpareMove(concat(row, "\n# # r")));
        // Moves the spare r from the second row up into the third column, which completes three or
        // five in a row. Stopping at TaskFall catches the bursts before they fade.
        Finger::drag({2, 1}, {2, 0});
        runUntil("TaskFall");
        EXPECT_EQ(shown(), pieces);
        settle();
        step(1000);
        EXPECT_EQ(shown(), 0);
    }
}

TEST_F(Flourishes, WhatIsNeitherBottleNorGoalSplashesAsItLeaves) {
    for (const std::string word : {"rFrog", "rBomb", "flower1", "bee", "basket"}) {
        play(
            withSpareMove(word + " r"),
            R"({"victory": {"106": 9}, "bombsConfig": {}, "elementsConfig": [{"x": 0, "y": 0, "lifeCount": 1, "1": 1}]})");
        // The basket is hit through its neighbour at (1, 0), the others on their own cell.
        hit({word == "basket" ? 1 : 0, 0});
        EXPECT_FALSE(at({0, 0}));
        EXPECT_EQ(shownAt({0, 0}), 1) << word;
    }
}

TEST_F(Flourishes, EveryBoosterLeavesNoneBehind) {
    for (const int booster : {BOOSTER_FIREBALL, BOOSTER_FROZEN, BOOSTER_LIGHTING}) {
        play(withSpareMove("b g b y b"));
        useBooster(booster, {{0, 0}});
        step(700);
        EXPECT_EQ(shown(), 0) << booster;
    }
    EXPECT_EQ(complaints("ArmatureAnimation"), 0);
}

TEST_F(Flourishes, ALinePieceWearsItsMarkInFrontAlsoWhileItGlows) {
    play(withSpareMove("r| g-"));
    for (Fruit* piece : {at({0, 0}), at({1, 0})}) {
        // The last child is drawn in front, so the mark must keep that place when idling adds its
        // glow.
        EXPECT_EQ(piece->container()->children().back()->name(), "lineMark");
        piece->playIdle();
        EXPECT_EQ(piece->container()->children().back()->name(), "lineMark");
    }
}

} // namespace
} // namespace game
