/*
 * Pins the exact frame on which a timeout fires and how the queue behaves when a handler changes
 * it. A duration of 30 means one second, so it takes 61 frames at rate 60 but 31 at rate 30.
 */
#include "core/time/TimeoutUtil.h"

#include "kit/EngineTest.h"

namespace game {
namespace {

using FrameTimeouts = kit::EngineTest;

TEST_F(FrameTimeouts, CountThirtiethsOfASecondAtAnyFrameRate) {
    for (const auto& [rate, duration, frame] : {std::tuple(60, 0, 1), {60, 30, 61}, {30, 30, 31}}) {
        engine().setFrameRate(rate);
        int calls = 0;
        TimeoutUtil::timeout(duration, [&] { ++calls; });
        stepFrames(frame - 1);
        EXPECT_EQ(calls, 0);
        stepFrames(1);
        EXPECT_EQ(calls, 1);
    }
}

TEST_F(FrameTimeouts, AHandlerMayClearTheQueueAndAddToIt) {
    std::string calls;
    TimeoutUtil::timeout(0, [&] {
        TimeoutUtil::clearQueue();
        TimeoutUtil::timeout(0, [&] { calls += "new"; });
    });
    TimeoutUtil::timeout(0, [&] { calls += "cleared"; });
    stepFrames(3);
    EXPECT_EQ(calls, "new");
}

} // namespace
} // namespace game
