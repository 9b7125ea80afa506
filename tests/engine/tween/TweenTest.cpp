#include "engine/display/Sprite.h"
#include "engine/tween/Curves.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"

namespace {

using namespace eng;
using testing::ElementsAre;

class Tweens : public kit::EngineTest {
protected:
    std::vector<std::int64_t> frames;
    const std::function<void()> noteFrame = [this] { frames.push_back(engine().frameCount()); };
    Ref<Sprite> sprite = make<Sprite>();
};

TEST_F(Tweens, ChainsLoseNoTime) {
    std::function<void(int)> byTween = [&](int left) {
        tween(sprite, 0.11)->onDone([&, left] { left > 1 ? byTween(left - 1) : noteFrame(); });
    };
    std::function<void(int)> byCall = [&](int left) {
        call(0.11, [&, left] { left > 1 ? byCall(left - 1) : noteFrame(); });
    };
    byTween(10);
    byCall(10);
    Ref<Tween> last = tween(sprite, 0.11);
    for (int i = 1; i < 10; ++i) {
        const Ref<Tween> following = tween(sprite, 0.11);
        std::exchange(last, following)->next(following);
    }
    last->onDone(noteFrame);
    stepFrames(100);
    EXPECT_THAT(frames, ElementsAre(66, 66, 66));
}

TEST_F(Tweens, ZeroTimeMeansTheNextFrameAndPassesNothingOn) {
    call(0.001, [&] { call(0, [&] { tween(sprite, 0)->to("x", 5)->onDone([&] { call(2.0 / 60, noteFrame); }); }); });
    stepFrames(2);
    EXPECT_EQ(sprite->x(), 0);
    stepFrames(10);
    EXPECT_EQ(sprite->x(), 5);
    EXPECT_THAT(frames, ElementsAre(5));
}

TEST_F(Tweens, ThereAndBackEndsExactlyAtTheStart) {
    tween(sprite, 0.1)->to("x", 10)->repeat(2)->reverse()->onDone(noteFrame);
    tween(sprite, 0.1)->to("y", 6)->repeat(3);
    stepFrames(6);
    EXPECT_EQ(sprite->position(), (Point{10, 6}));
    stepFrames(1);
    EXPECT_NEAR(sprite->y(), 1, 1e-9);
    stepFrames(30);
    EXPECT_THAT(frames, ElementsAre(12));
    EXPECT_EQ(sprite->position(), (Point{0, 6}));
}

TEST_F(Tweens, KeepTheirOwnValueWhereThePropertyWraps) {
    tween(sprite, 1)->to("rotation", 4 * PI);
    step(250);
    EXPECT_NEAR(std::abs(sprite->rotation()), PI, 1e-9);
    step(250);
    EXPECT_NEAR(sprite->rotation(), 0, 1e-9);
    step(500);
    EXPECT_NEAR(sprite->rotation(), 0, 1e-9);
}

TEST_F(Tweens, ReadTheirStartAfterTheDelayAndLeaveOutUnknownNames) {
    const Ref<Tween> move = tween(sprite, 1)->to("wings", 2)->to("x", 200)->delay(0.5)->onStart(noteFrame);
    step(400);
    sprite->setX(100);
    step(600);
    EXPECT_NEAR(sprite->x(), 150, 1e-9);
    EXPECT_THAT(frames, ElementsAre(30));
    EXPECT_EQ(takeLog().size(), 1u);

    move->stop();
    step(1000);
    EXPECT_NEAR(move->timeLeft(), 0.5, 1e-9);
    EXPECT_NEAR(move->progress(), 0.5, 1e-9);
    move->delay(0)->restart();
    step(500);
    EXPECT_NEAR(sprite->x(), 175, 1e-9);
}

TEST_F(Tweens, OutliveTheirTargetButNotTheirOwner) {
    const auto owner = make<Object>();
    tween(sprite, 1)->to("x", 10)->onDone(noteFrame);
    tween(sprite, 1)->to("y", 10)->onDone(noteFrame)->owner(owner);
    step(500);
    std::exchange(sprite, nullptr)->dispose();
    owner->dispose();
    step(1000);
    EXPECT_THAT(frames, ElementsAre(60));
}

TEST_F(Tweens, ATargetMayKeepItsTweensWithoutKeepingItself) {
    struct Bottle : Sprite {
        Ref<Tween> jump;
    };
    Ref<Bottle> bottle = make<Bottle>();
    bottle->jump = tween(bottle, 0.1)->to("y", -10)->next(tween(bottle, 0.1)->to("y", 5));
    const Weak<Bottle> watched = std::exchange(bottle, nullptr);
    stepFrames(11);
    ASSERT_NE(watched, nullptr);
    EXPECT_GT(watched->y(), 0);
    stepFrames(1);
    EXPECT_EQ(watched, nullptr);
}

TEST_F(Tweens, FinishEndsAtOnceAndOnlyOnce) {
    std::string order;
    const Ref<Tween> move = tween(sprite, 1)->to("x", 10)->delay(1)->next(tween(sprite, 0.5)->onDone(noteFrame));
    move->onUpdate([&] {
        order += "update ";
        move->finish();
    });
    move->onDone([&] { order += "done at " + std::to_string(static_cast<int>(sprite->x())); });
    move->finish();
    move->finish();
    EXPECT_EQ(order, "update done at 10");
    step(3000);
    EXPECT_THAT(frames, ElementsAre(30));
}

TEST_F(Tweens, MayBeEndedInsideTheirOwnCallbacks) {
    const auto owner = make<Object>();
    const std::function<void(Tween&)> endings[] = {
        [](Tween& self) { self.stop(); },
        [](Tween& self) { self.dispose(); },
        [&](Tween&) { owner->dispose(); },
        [&](Tween&) { scheduler().removeTweens(sprite); },
    };
    for (const auto& end : endings) {
        for (const auto when : {&Tween::onStart, &Tween::onUpdate}) {
            Tween* move = tween(sprite, 0)->onDone(noteFrame)->owner(owner)->next(tween(nullptr, 0)->onDone(noteFrame));
            (move->*when)([end, move, text = std::string(40, 'x')] {
                end(*move);
                EXPECT_EQ(text.back(), 'x');
            });
            stepFrames(3);
            EXPECT_FALSE(scheduler().hasTweens(sprite));
        }
    }
    EXPECT_TRUE(frames.empty());
}

TEST_F(Tweens, ASetterThatThrowsDoesNotKeepTheEndFromComing) {
    tween(nullptr, 0)->to([] { return 0.0; }, [](double) { throw Error("setter"); }, 1)->onDone(noteFrame);
    stepFrames(3);
    EXPECT_THAT(frames, ElementsAre(1));
    EXPECT_THAT(takeUncaught(), ElementsAre("setter"));
}

TEST_F(Tweens, TheLastAddedWinsWhileItRuns) {
    tween(sprite, 1)->to("x", 100);
    tween(sprite, 0.5)->to("x", -100);
    step(500);
    EXPECT_EQ(sprite->x(), -100);
    step(500);
    EXPECT_EQ(sprite->x(), 100);
}

TEST_F(Tweens, ASchedulerStopsWithAllThatIsOnIt) {
    const auto level = make<Scheduler>();
    call(0, [&] { level->call(0, noteFrame); }); // added during the pass, although `level` has not moved yet
    scheduler().add(level);
    level->call(0.05, [&] { scheduler().remove(level); });
    tween(sprite, 1)->to("x", 60)->via(level);
    EXPECT_TRUE(scheduler().hasTweens(sprite));
    step(500);
    EXPECT_NEAR(sprite->x(), 2, 1e-9);
    EXPECT_THAT(frames, ElementsAre(2));

    scheduler().add(level);
    level->add(&scheduler());
    EXPECT_EQ(takeLog().size(), 1u);
    scheduler().removeTweens(sprite);
    EXPECT_FALSE(level->hasTweens(sprite));
}

TEST_F(Tweens, ACallMayDestroyItsOwnScheduler) {
    auto level = make<Scheduler>();
    scheduler().add(level);
    level->repeatCall(0.001, [&] { std::exchange(level, nullptr)->dispose(); });
    level->call(0, noteFrame);
    stepFrames(2);
    EXPECT_TRUE(frames.empty());
}

TEST_F(Tweens, RepeatedCallsKeepTheirRate) {
    repeatCall(0.01, noteFrame, 5);
    stepFrames(10);
    EXPECT_THAT(frames, ElementsAre(1, 2, 2, 3, 3));
}

TEST_F(Tweens, CurvesHaveTheirShapes) {
    for (const std::string form : {"easeIn", "easeOut", "easeInOut", "easeOutIn"}) {
        for (const char* family : {"", "Back", "Elastic", "Bounce"}) {
            EXPECT_EQ(curveNamed(form + family)(0), 0) << form << family;
            EXPECT_EQ(curveNamed(form + family)(1), 1) << form << family;
        }
    }
    const std::tuple<const char*, double, double> points[] = {
        {"easeIn", 0.5, 0.125},
        {"easeOut", 0.5, 0.875},
        {"easeInOut", 0.25, 0.0625},
        {"easeOutIn", 0.25, 0.4375},
        {"easeInBack", 0.5, -0.0876975},
        {"easeOutBack", 0.5, 1.0876975},
        {"easeOutElastic", 0.5, 1.015625},
        {"easeOutBounce", 0.5, 0.765625},
        {"easeOutBounce", 0.95, 0.98453125},
        {"easeInBounce", 0.8, 0.6975},
    };
    for (const auto& [name, p, value] : points)
        EXPECT_NEAR(curveNamed(name)(p), value, 1e-9) << name;
    EXPECT_TRUE(takeLog().empty());
    EXPECT_EQ(curveNamed("wobble")(0.3), 0.3);
    EXPECT_EQ(takeLog().size(), 1u);
}

} // namespace
