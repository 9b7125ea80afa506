/*
 * Checks the pictures of special pieces with the real art loaded: which child of a piece's
 * container is shown, and what is left when an animation ends or is cut short.
 */
#include "kit/LevelTest.h"

#include "engine/display/Image.h"
#include "kit/Packs.h"
#include "match3/elements/voodoo/Voodoo.h"
#include "match3/elements/voodoo/VoodooAnimation.h"

using namespace game;

namespace {

struct TreasureArt : kit::LevelTest {
    TreasureArt() : LevelTest(kit::withPacks()) { kit::loadBoardPacks(); }

    // The last child is drawn on top. The slot must hold a piece with at least one child.
    DisplayObject& topOf(Slot slot) const {
        const Sprite& container = *at(slot)->container();
        return *container.at(container.count() - 1);
    }
};

TEST_F(TreasureArt, TheStampMarkStaysOnTopOfItsBottle) {
    play(withSpareMove("wStamp"));
    at({0, 0})->playHint();
    at({0, 0})->playIdle();
    at({0, 0})->cleanAnimations();
    EXPECT_NE(&topOf({0, 0}), at({0, 0})->image());
    EXPECT_EQ(topOf({0, 0}).position(), (Point{2, 10}));
}

TEST_F(TreasureArt, AnAmuletShowsItsPictureAgainAfterItsIdleAndForAHint) {
    play(withSpareMove("amulet2"));
    Fruit& amulet = *at({0, 0});
    amulet.playIdle();
    EXPECT_FALSE(amulet.image()->visible());
    // The idle animation takes the place of the picture; at its end the picture returns and the
    // animation leaves the container, so one child remains.
    EXPECT_TRUE(stepUntil([&] { return amulet.image()->visible(); }, 2000));
    EXPECT_EQ(amulet.container()->count(), 1);

    amulet.playIdle();
    // The hint interrupts the idle, so the picture has to be back at once and not when the idle
    // would have ended.
    amulet.playHint();
    EXPECT_TRUE(amulet.image()->visible());
    step(210);
    EXPECT_GT(amulet.fruitScale(), 1);
}

TEST_F(TreasureArt, ADollThatHidesDuringItsRestStaysHidden) {
    play(withSpareMove("doll"));
    auto& doll = static_cast<Voodoo&>(*at({0, 0}));
    const auto& skin = static_cast<VoodooAnimation&>(topOf({0, 0}));
    int hidden = 0;
    doll.on(Voodoo::HIDE_ANIM, &doll, [&] { ++hidden; });
    // Time for the doll to come to rest before it is told to hide; the long step afterwards would
    // expose a rest timer that wakes it again.
    step(3000);
    doll.playHideAnim();
    step(10'000);
    EXPECT_EQ(hidden, 1);
    EXPECT_EQ(skin.state(), VoodooAnimation::HIDE);
    doll.playShowAnim();
    step(1000);
    EXPECT_EQ(skin.state(), VoodooAnimation::IDLE);
}

TEST_F(TreasureArt, AllThatFliesFindsItsPicturesAndLeavesNothingBehind) {
    play(withSpareMove("rStamp # treasure2 # doll # amulet2"),
         R"({"victory": {"123": 9, "190": 9, "200": 9, "126": 9}})");
    // The treasure at x 2 takes two hits, the others one.
    for (const int x : {0, 2, 2, 4, 6})
        hit({x, 0}, NO_INITIATOR, BOOSTER_FIREBALL);
    step(3000);
    for (const int goal : {STAMP, JEWEL, VOODOO, AMULET})
        EXPECT_EQ(collected(goal), 1) << goal;
    EXPECT_EQ(field().animationLayer()->count(), 0);
    EXPECT_EQ(complaints("Animation") + complaints("No fly"), 0);
}

} // namespace
