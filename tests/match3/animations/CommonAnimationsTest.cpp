/*
 * Puts match-3 animations on a test stage, steps the clock by hand and checks when they call back,
 * where they move and what they leave behind. One helper builds an animation and adds it to the
 * stage, and another starts a batch sharing one completion callback, so a test can step time and
 * count the calls. The first fixture covers timing, fades and scaling. The second works with the
 * board art and also collects logged errors, which many of its tests expect to be empty at the
 * end.
 */
#include "assets/TesselAssets.h"
#include "assets/TesselAtlas.h"
#include "engine/display/Stage.h"
#include "engine/time/Clock.h"
#include "kit/Packs.h"
#include "kit/SmallArt.h"
#include "match3/animations/BaseAnimation.h"
#include "match3/animations/ChangeSetAnimation.h"
#include "match3/animations/CloudTargetAnimation.h"
#include "match3/animations/CollectBulbAnimations.h"
#include "match3/animations/Match3Animation.h"
#include "match3/board/covers/CollectDoorsAnimation.h"
#include "match3/board/covers/CollectVineAnimation.h"
#include "match3/board/covers/GridAnimationSequense.h"
#include "match3/board/covers/IceSnowExplosion.h"
#include "match3/board/covers/IceVineExplosion.h"
#include "match3/board/fruit/looks/AddFruitAnimation.h"
#include "match3/board/fruit/looks/HotspotAnimation.h"
#include "match3/board/fruit/looks/HotspotAnimation4HV.h"
#include "match3/board/fruit/looks/HotspotAnimationL.h"
#include "match3/board/fruit/looks/HotspotAnimationSuper.h"
#include "match3/board/fruit/looks/HotspotAnimationT.h"
#include "match3/board/fruit/looks/Match5Animation.h"
#include "match3/board/fruit/looks/MatchLStartAnimation.h"
#include "match3/board/fruit/looks/MatchTFinishAnimation.h"
#include "match3/board/fruit/looks/MatchTStartAnimation.h"
#include "match3/board/fruit/looks/ScaleObjectAnimation.h"
#include "match3/cascade/match/NumberAnimation.h"
#include "match3/elements/amulets/AmuletMatchAnimation.h"
#include "match3/elements/amulets/CollectAmuletAnimation.h"
#include "match3/elements/doors/DoorButtonAnimation.h"
#include "match3/elements/doors/MagicSpiralSequense.h"
#include "match3/elements/flowers/FlowerAnimation.h"
#include "match3/elements/stamps/CollectStampAnimation.h"
#include "match3/specials/boss/BossMagicAnimation.h"
#include "match3/specials/pieces/Match4ExplosionAnimation.h"
#include "match3/specials/supers/blue/BlueSelect.h"
#include "match3/specials/supers/purple/SuperPurpleAnimation.h"
#include "rules/FruitConstants.h"
#include "rules/FruitList.h"

namespace game {
namespace {

using testing::IsEmpty;

template <class Animation, class... A>
Ref<Animation> show(A&&... arguments) {
    auto animation = make<Animation>(std::forward<A>(arguments)...);
    stage().add(animation);
    return animation;
}

/// Every animation of a colour that somebody may wait for.
std::vector<Ref<Sprite>> showAllThatEnd(int color, const OnComplete& ended) {
    const Point right{1, 0};
    // Braced initialisers run from left to right, so the vector and the stage children share one
    // order; expectEachEndsOnce relies on this when it looks for the first and last entries. The
    // hotspot gets red in place of a value that is not a colour, because callers also pass
    // COLOR_NONE.
    return {
        show<Match3Animation>(RANK_NONE, color, ended),
        show<Match4Animation>(color, right, ended),
        show<Match4ExplosionAnimation>(color, right, ended),
        show<Match5Animation>(color, right, ended),
        show<MatchLStartAnimation>(color, 0, ended),
        show<MatchTStartAnimation>(color, 0, ended),
        show<MatchTFinishAnimation>(color, ended),
        show<CollectBulbAnimations>(color, color, Point{300, 400}, ended),
        show<HotspotAnimation>(isColor(color) ? color : COLOR_RED, 2, 3, ended),
    };
}

// Starts nine animations on one counter. None may end within 150 ms, and after ten more seconds
// the total must be exactly nine, so one call too many fails just as one too few does.
void expectEachEndsOnce(int color) {
    SCOPED_TRACE(color);
    size_t ends = 0;
    const std::vector<Ref<Sprite>> animations = showAllThatEnd(color, OnComplete([&] { ++ends; }, nullptr));
    step(150);
    EXPECT_EQ(ends, 0u);
    step(10'000);
    EXPECT_EQ(ends, animations.size());
    // Sequences with a callback wait for its owner.
    EXPECT_THAT(stage().children(), testing::ElementsAre(animations.front().get(), animations.back().get()));
    // The two that still wait must go before the next colour, since the check above compares the
    // whole list of stage children.
    stage().removeAll(true);
}

using WithoutArt = kit::EngineTest;

TEST_F(WithoutArt, EveryAnimationLastsAMomentAndEndsOnce) {
    expectEachEndsOnce(COLOR_BLUE);

    // Three animations share this counter but two calls are expected. HotspotAnimationT is the one
    // that stays silent: the board art test gives it a callback that fails when called.
    int ends = 0;
    const OnComplete count([&] { ++ends; }, nullptr);
    show<ChangeSetAnimation>(&stage(), count);
    show<BaseAnimation>("None")->callNext(count);
    show<HotspotAnimationT>(COLOR_RED, count);
    step(5000);
    EXPECT_EQ(ends, 2);
}

TEST_F(WithoutArt, AFigureFadesInAndLeavesWhenItHasFadedOut) {
    const auto figure = show<BaseAnimation>("None");
    // Fades take seconds while step() takes milliseconds, so 0.2 is over well within the 300 ms
    // stepped below.
    figure->appear(0.2);
    EXPECT_EQ(figure->alpha(), 0);
    step(300);
    EXPECT_EQ(figure->alpha(), 1);
    figure->disappear(0.2);
    EXPECT_TRUE(figure->onStage());
    step(300);
    EXPECT_FALSE(figure->onStage());
}

TEST_F(WithoutArt, TheLightOfANewSetFollowsItsPiece) {
    TesselAssets::instance().getAssets().addTextureAtlas(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45,
                                                         kit::makeAtlas({"ChangeSet1", "ChangeSet2"}));
    const auto piece = show<Sprite>();
    // The piece moves after the light was made, so the light has to read the position again on the
    // next frame instead of keeping the one from its construction.
    const auto light = show<ChangeSetAnimation>(piece);
    piece->setPosition(100, 200);
    stepFrames(1);
    const Point center{100 + HALF_CELL, 200 + HALF_CELL};
    EXPECT_EQ(light->position(), center);
    EXPECT_EQ(light->bounds().center(), center);
}

TEST_F(WithoutArt, ANewPiecePopsAndGetsItsScaleBack) {
    const auto piece = make<Sprite>();
    piece->setScale(0.8);
    double scaleAtEnd = 0;
    // The pop sets absolute scales and ignores the 0.8 at first: 1.5 after three frames, 1 when
    // the callback runs. The piece's own 0.8 is put back after the callback, so a callback must
    // not take the scale it sees as the final one.
    AddFruitAnimation::to(piece, OnComplete([&] { scaleAtEnd = piece->scale(); }, piece));
    stepFrames(3);
    EXPECT_DOUBLE_EQ(piece->scale(), 1.5);
    stepFrames(12);
    EXPECT_EQ(scaleAtEnd, 1);
    EXPECT_EQ(piece->scale(), 0.8);

    // The returned reference is dropped at once and nothing is added to the stage, yet the scaling
    // must still run and leave the piece at 0.9 rather than at its earlier 0.8.
    make<ScaleObjectAnimation>(piece, std::vector{0.9, 1.0}, std::vector{0.25, 0.0});
    step(1000);
    EXPECT_DOUBLE_EQ(piece->scale(), 0.9);
}

class BoardAnimations : public kit::BoardArtTest {
protected:
    kit::LoggedErrors errors;
};

TEST_F(BoardAnimations, FindTheirArtInEveryColourAndEndOnce) {
    for (int color = COLOR_NONE; color <= COLOR_VIOLET; ++color)
        expectEachEndsOnce(color);
    for (int color = COLOR_RED; color <= COLOR_VIOLET; ++color) {
        // Fails the test if it is called. A hotspot with 0 as its third argument must not end,
        // whereas those made with 3 elsewhere in these tests do.
        const OnComplete never([] { ADD_FAILURE(); }, nullptr);
        show<HotspotAnimation>(color, 1, 0, never);
        show<HotspotAnimationL>(color, never);
        show<HotspotAnimation4HV>(RANK_4V, color, never);
        show<HotspotAnimationSuper>(color, HotspotAnimationSuper::STATE_IDLE);
        EXPECT_TRUE(show<HotspotAnimationT>(color, never)->getBackLight());
        // This number holds each of the ten digits once, so one animation per colour covers all
        // the digit art.
        show<NumberAnimation>(1234567890, COLOR_NAMES[color]);
    }
    step(10'000);
    EXPECT_THAT(errors.lines, IsEmpty());
    EXPECT_THAT(takeLog(), IsEmpty());
}

TEST_F(BoardAnimations, EachMovementOfABoardAnimationCallsBackAtItsOwnEnd) {
    std::vector<std::string> ends;
    // Each callback appends its own name, and the unordered match below wants exactly eight names,
    // so a double call fails as well as a missing one.
    const auto note = [&ends](const char* name) {
        return OnComplete([&ends, name] { ends.emplace_back(name); }, &stage());
    };
    show<BossMagicAnimation>(note("magic"));
    show<GridAnimationSequense>(2, note("chain"));
    show<MagicSpiralSequense>(COLOR_RED, note("spiral"));
    show<IceVineExplosion>(note("vine"));
    show<AmuletMatchAnimation>(note("amulet"));
    show<FlowerAnimation>(2)->cb = note("flower");
    const auto cloud = show<CloudTargetAnimation>();
    // A second playTarget() replaces the first together with its callback, so "dropped" must not
    // show up in the list. The two presses of the button below follow the same rule.
    cloud->playTarget(note("dropped"));
    cloud->playTarget(note("cloud"));
    const auto button = show<DoorButtonAnimation>(COLOR_RED);
    button->playPress1(note("dropped"));
    button->playPress2(note("button"));
    EXPECT_THAT(ends, IsEmpty());
    step(10'000);
    EXPECT_THAT(
        ends, testing::UnorderedElementsAre("magic", "chain", "spiral", "vine", "amulet", "flower", "cloud", "button"));
    EXPECT_TRUE(cloud->isIdle());

    button->playVanish(note("gone"));
    step(3000);
    EXPECT_EQ(ends.back(), "gone");
    EXPECT_FALSE(button->onStage());
    EXPECT_THAT(errors.lines, IsEmpty());
}

TEST_F(BoardAnimations, SnowBurstsFromBothLayersOfIceAndIsGone) {
    for (const int level : {1, 2})
        EXPECT_TRUE(show<IceSnowExplosion>(level)->isLoaded());
    step(3000);
    EXPECT_EQ(stage().count(), 0);
    EXPECT_THAT(errors.lines, IsEmpty());
}

TEST_F(BoardAnimations, AMarkOfABlueSuperStaysUntilItIsHiddenHoweverEarly) {
    // Hiding has to work both 100 ms after the start and long after it; either way the mark is
    // gone within two seconds.
    for (const double ms : {100, 5000}) {
        const auto mark = show<BlueSelect>();
        step(ms);
        EXPECT_TRUE(mark->onStage());
        mark->playHide();
        step(2000);
        EXPECT_FALSE(mark->onStage()) << ms;
    }
}

TEST_F(BoardAnimations, ThePurpleContainerStaysEmptyAndCallsNobody) {
    // The point passed in is not applied: the container stays at the origin, without children, and
    // its callback is not called.
    const auto empty = show<SuperPurpleAnimation>(Point{30, 40}, Callback<>([] { ADD_FAILURE(); }, nullptr));
    step(2000);
    EXPECT_TRUE(empty->onStage());
    EXPECT_EQ(empty->count(), 0);
    EXPECT_EQ(empty->position(), Point());
}

TEST_F(BoardAnimations, AMatchFlashThatNobodyAwaitsRemovesItself) {
    const auto creator = make<Object>();
    show<Match3Animation>(RANK_NONE, COLOR_RED);
    // A callback whose owner has been disposed counts as no callback, so this flash removes itself
    // like the one above. With a live callback it would stay on the stage for its owner, as
    // expectEachEndsOnce shows.
    show<Match3Animation>(RANK_NONE, COLOR_RED, OnComplete([] {}, creator));
    creator->dispose();
    step(2000);
    EXPECT_EQ(stage().count(), 0);
}

TEST_F(BoardAnimations, ACometFliesTowardsTheNewSuperPiece) {
    for (const Point way : {Point{142, 0}, {-142, 0}, {0, 142}, {0, -142}}) {
        const Point start{500, 500};
        // The second argument is the target in stage coordinates, not an offset. The target lies
        // 142 away, so a distance below 71 after 24 frames means that the comet is past halfway in
        // the right direction.
        const auto comet = make<Match5Animation>(COLOR_RED, start + way);
        comet->setPosition(start);
        stage().add(comet);
        stepFrames(24);
        EXPECT_LT((comet->bounds().center() - (start + way)).length(), 71);
    }
}

TEST_F(BoardAnimations, ABottleGlowFadesInAndIsDarkWhenItEnds) {
    bool ended = false;
    const auto glow = show<HotspotAnimation>(COLOR_RED, 0, 3, OnComplete([&] { ended = true; }, nullptr));
    EXPECT_EQ(glow->alpha(), 0);
    stepFrames(30);
    EXPECT_DOUBLE_EQ(glow->alpha(), 1);
    ASSERT_TRUE(stepUntil([&] { return ended; }, 20'000));
    EXPECT_NEAR(glow->alpha(), 0, 0.001);
}

TEST_F(BoardAnimations, ANumberSpinsInClockwiseRisesAndGoes) {
    EXPECT_EQ(make<NumberAnimation>(6, "red")->scale(), 0.75);
    const auto animation = show<NumberAnimation>(12, "red");
    // Holding the inner sprite keeps it readable after the animation has left the stage, which the
    // last check needs. For 12 it has three children, one more than the digits.
    const Ref<Sprite> number = animation->at(0)->asSprite();
    ASSERT_EQ(number->count(), 3);
    EXPECT_EQ(number->at(2)->x(), number->at(1)->bounds().right() - 10);

    animation->play();
    stepFrames(6);
    // Six frames are 0.1 s. The turn runs evenly at 205 degrees per 0.29 s, so about 70.7 degrees
    // are done and the number stands near -109.3.
    EXPECT_NEAR(number->rotation() * 180 / PI, -180 + 205 * 0.1 / 0.29, 1e-6);
    stepFrames(56);
    EXPECT_TRUE(animation->onStage());
    stepFrames(1);
    EXPECT_FALSE(animation->onStage());
    EXPECT_DOUBLE_EQ(number->y(), -35);
}

TEST_F(BoardAnimations, ABulbLandsOnItsGoalAfterATimeThatGrowsWithTheWay) {
    const auto layer = show<Sprite>();
    layer->setScale(0.5);
    // At 60 frames a second, 11 frames are about 183 ms and 53 about 883 ms: 1000 units of way add
    // 700 ms to a fixed 180 ms, rounded up to whole frames.
    const std::pair<double, int> framesByDistance[] = {{0, 11}, {1000, 53}};
    for (const auto& [distance, frames] : framesByDistance) {
        // The goal is in stage units while the distance is in those of the half-size layer. The
        // flight starts at (100, 200) in the layer, which is (50, 100) on the stage, so a distance
        // of 1000 puts the goal at (50, 600).
        const Point goal{50, 100 + distance / 2};
        int landings = 0;
        const auto flight =
            make<CollectBulbAnimations>(FRUIT_RED, COLOR_RED, goal, OnComplete([&] { ++landings; }, nullptr));
        flight->setPosition(100, 200);
        layer->add(flight);
        const Ref<DisplayObject> bulb = flight->children().back();
        EXPECT_EQ(flight->at(0)->y() + Match3Animation::BURST_Y, 0) << "the burst lies where the bulb starts";

        stepFrames(frames - 1);
        EXPECT_EQ(landings, 0);
        stepFrames(1);
        EXPECT_EQ(landings, 1);
        EXPECT_NEAR((bulb->boundsIn(nullptr).center() - goal).length(), 0, 1e-6);
        stepFrames(36);
        EXPECT_EQ(layer->count(), 0);
        EXPECT_DOUBLE_EQ(bulb->scale(), 1);
    }
}

TEST_F(BoardAnimations, EachFlightToAGoalTakesItsOwnTime) {
    constexpr double BOUNCE_MS = 600, FRAME_MS = 17;
    for (const double distance : {0, 1000}) {
        const Point goal{0, distance}, goalOfLowStart{0, distance + HALF_CELL};
        std::vector<double> landings;
        // The start time is captured when the callback is built, so each round measures from its
        // own beginning.
        const OnComplete landed([&, start = nowMs()] { landings.push_back(nowMs() - start); }, nullptr);
        show<CollectDoorsAnimation>(COLOR_RED, goalOfLowStart, landed);
        show<CollectVineAnimation>(goalOfLowStart, landed);
        show<CollectStampAnimation>(goal, landed);
        show<CollectAmuletAnimation>(goal, landed);
        step(1000);
        // The way costs 0.7 ms per unit on top of each fixed time. For 1000 units the doors land
        // at about 880 ms and the other three at about 940 ms, all within the 1000 ms stepped
        // above.
        const double wayMs = 0.7 * distance;
        const auto about = [wayMs](double ms) { return testing::DoubleNear(ms + wayMs, FRAME_MS); };
        EXPECT_THAT(landings, testing::ElementsAre(about(180), about(240), about(240), about(240)));
        step(BOUNCE_MS);
        EXPECT_EQ(stage().count(), 0);
    }
    EXPECT_THAT(errors.lines, IsEmpty());
}

TEST_F(BoardAnimations, LeaveNothingBehindWhenTheirLayerGoes) {
    const auto playAndLeave = [] {
        showAllThatEnd(COLOR_RED, OnComplete([] { ADD_FAILURE(); }, nullptr));
        step(150);
        stage().removeAll(true);
        step(5000);
        return Object::liveCount();
    };
    // The first run leaves objects alive that later runs reuse, so its count is the baseline. A
    // second run that ends with more live objects has leaked some.
    const size_t withFramesLookedUp = playAndLeave();
    EXPECT_EQ(playAndLeave(), withFramesLookedUp);
}

TEST_F(BoardAnimations, AChainedMovementPlaysOnceAndAFadeWaitsForTheMovement) {
    const auto animation = show<BaseAnimation>("AnimSuperBottleMatch45", "Match4");
    int calls = 0;
    // The callback restarts the movement from inside its own completion. It has to be used up by
    // then, or the end of the second play would call it again and start an endless loop.
    const auto playAgain = [&] { ++calls, animation->jumpAndPlay("play"); };
    animation->callNext(OnComplete(playAgain, animation));
    ASSERT_TRUE(stepUntil([&] { return calls > 0; }, 2000));

    // The fade takes 100 ms, but the animation is still on the stage after 150 ms because the
    // restarted movement has to finish first.
    animation->disappear(0.1);
    step(150);
    EXPECT_TRUE(animation->onStage());
    step(2000);
    EXPECT_FALSE(animation->onStage());
    EXPECT_EQ(calls, 1);
}

} // namespace
} // namespace game
