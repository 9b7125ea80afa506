/*
 * Counts the frames that the timers need instead of trusting a clock, because TimerFPS advances
 * with the engine's frames. The tests pin the exact frame of a tick, what stopping does to elapsed
 * time, and the order in which timers are served. The last one checks the average that FPSCounter
 * reports.
 */
#include "core/time/FPSCounter.h"
#include "core/time/TimerFPS.h"
#include "engine/display/Stage.h"
#include "engine/time/Engine.h"
#include "engine/time/Run.h"
#include "kit/EngineTest.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using testing::AllOf, testing::Ge, testing::Lt;
using FrameTimers = kit::EngineTest;

TEST_F(FrameTimers, ASecondIsSixtyOneFramesAndThirtyAtHalfTheRate) {
    for (const auto& [rate, frames] : {std::pair(60, 61), std::pair(30, 30)}) {
        engine().setFrameRate(rate);
        const auto timer = make<TimerFPS>(1000, 3);
        int completions = 0;
        timer->on(TimerFPS::TIMER_COMPLETE, nullptr, [&] { ++completions; });
        timer->start();
        // At rate 60 the third tick is due on frame 183, so 182 frames must leave the count at 2.
        // The extra frames afterwards show that a completed timer neither counts on nor completes
        // twice.
        stepFrames(3 * frames - 1);
        EXPECT_EQ(timer->currentCount(), 2);
        stepFrames(1);
        EXPECT_FALSE(timer->running());
        stepFrames(2 * frames);
        EXPECT_EQ(timer->currentCount(), 3);
        EXPECT_EQ(completions, 1);
    }
}

TEST_F(FrameTimers, TimeStandsStillWhileTheTimerOrTheEngineIsStopped) {
    const auto timer = make<TimerFPS>(1000);
    timer->start();
    stepFrames(30);
    timer->stop();
    stepFrames(100);
    timer->start();
    engine().stop();
    stepFrames(100);
    engine().start();
    stepFrames(30);
    // The frames before and after both stops add up to 60, one short of a tick; the 200 frames in
    // between count for nothing.
    EXPECT_EQ(timer->currentCount(), 0);
    stepFrames(1);
    EXPECT_EQ(timer->currentCount(), 1);
}

TEST_F(FrameTimers, AHandlerMayEndAnyTimer) {
    const auto earlier = make<TimerFPS>(10);
    auto later = make<TimerFPS>(10, 1);
    earlier->start();
    later->start();
    later->on(TimerFPS::TIMER, nullptr, [&] {
        earlier->stop();
        // The exchange empties the outer pointer first, while its temporary keeps the timer alive
        // until dispose() returns.
        std::exchange(later, nullptr)->dispose();
    });
    stepFrames(3);
    EXPECT_EQ(later, nullptr);
    EXPECT_EQ(earlier->currentCount(), 0) << "the one started last is served first";
}

TEST_F(FrameTimers, TheAverageRateIsThatOfTheFirstThirtySeconds) {
    const auto counter = make<FPSCounter>();
    counter->start();
    stage().add(counter);
    step(30'000);
    const uint32_t average = FPSCounter::fps();
    EXPECT_THAT(average, AllOf(Ge(55u), Lt(60u)));
    engine().setFrameRate(5);
    step(30'000);
    // Had the counter gone on sampling, thirty seconds at 5 frames would have pulled the average
    // far below 55.
    EXPECT_EQ(FPSCounter::fps(), average);
}

} // namespace
} // namespace game
