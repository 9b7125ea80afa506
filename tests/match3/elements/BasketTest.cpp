/*
 * Puts a basket among a few pieces and removes its neighbours to see what it counts. The entry in
 * the settings names a colour and how many the basket wants; removing such pieces at its sides
 * fills it, and a full basket leaves and counts once for the goal. The number it shows lags behind
 * the turn, so some checks step on first.
 */
#include "engine/time/Run.h"
#include "kit/LevelTest.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/basket/BasketCounter.h"
#include "match3/elements/basket/Box.h"
#include "match3/play/TaskManager.h"

namespace game {
namespace {

class Basket : public kit::LevelTest {
protected:
    /// The basket stands at (1, 1). Nothing enters the board.
    Box& playWith(std::string_view drawing, const std::string& settings) {
        // The settings are appended inside the basket's entry, so they must begin with a comma.
        play(withSpareMove(drawing),
             R"({"elementsChances":{},"victory":{"115":5},"elementsConfig":[{"id":115,"x":1,"y":1)" + settings + "}]}");
        // A cast to a reference throws if no basket stands there, so a wrong drawing fails at
        // once.
        return dynamic_cast<Box&>(*at({1, 1}));
    }
};

TEST_F(Basket, ItCountsItsColourAtItsSidesAndLeavesWhenFull) {
    Box& basket = playWith("y+tray y+tray #\n"
                           "b+tray basket yStamp+tray",
                           R"(,"5":9,"3":2)");
    // None of these three counts: the first piece is diagonal to the basket, the second has
    // another colour, and the third hit strikes the basket itself.
    hit({0, 0});
    hit({0, 1});
    hit({1, 1}, RANK_T + COLOR_YELLOW);
    EXPECT_EQ(basket.currentCount(), 0);

    hit({1, 0});
    EXPECT_EQ(basket.counter()->text(), "2") << "the turn does not wait for this fruit";
    step(600);
    EXPECT_EQ(basket.counter()->text(), "1");

    hit({2, 1});
    EXPECT_FALSE(at({1, 1}));
    EXPECT_EQ(collected(BASKET), 1);
}

TEST_F(Basket, APieceFallsIntoItsPlaceInTheSameTurn) {
    playWith("#  b      #\n"
             "r  basket r r g r\n",
             R"(,"1":1)");
    // Makes three reds at 2, 3 and 4. The one at 2 touches the basket and is all it wants, so the
    // blue piece above can drop in.
    swap({4, 1}, {5, 1});
    EXPECT_EQ(at({1, 1})->color(), COLOR_BLUE);
    EXPECT_EQ(collected(BASKET), 1);
}

TEST_F(Basket, MoreFruitsAtOnceThanItNeedsRemoveItOnce) {
    playWith("#      r+tray\n"
             "r+tray basket r+tray",
             R"(,"1":2)");
    for (const Slot slot : {Slot(0, 1), Slot(2, 1)})
        game().taskManager()->addTask(make<TaskRemoveOne>(at(slot)), 5);
    // Together with the two tasks above, three reds go for a basket that wants two.
    hit({1, 0});
    step(2000);
    EXPECT_EQ(collected(BASKET), 1);
}

TEST_F(Basket, OneThatFillsUnderACoverShakesItOffAndLeaves) {
    for (const std::string cover : {"fog", "maple3", "chain3", "fog+maple1+chain1"}) {
        SCOPED_TRACE(cover);
        playWith("# r+tray\n# basket+" + cover, R"(,"1":1)");
        hit({1, 0}, RANK_4H + COLOR_BLUE);
        EXPECT_FALSE(at({1, 1}) || field().getCellAt({1, 1})->isCovered());
        EXPECT_EQ(collected(BASKET), 1);
    }
}

TEST_F(Basket, WithoutSettingsItWantsThreeOfALevelColour) {
    // Colour 5 has a chance of zero, which leaves green, and 71 does not give the basket a colour
    // although it has a chance.
    play(withSpareMove("basket"), R"({"elementsChances":{"4":1,"5":0,"71":1}})");
    EXPECT_EQ(at({0, 0})->color(), COLOR_GREEN);
    EXPECT_EQ(dynamic_cast<Box&>(*at({0, 0})).targetCount(), 3);
}

} // namespace
} // namespace game
