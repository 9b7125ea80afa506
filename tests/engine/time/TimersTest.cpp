#include "engine/base/Random.h"
#include "engine/time/Timer.h"
#include "kit/EngineTest.h"

namespace {

using namespace eng;
using testing::ElementsAre;
using Timers = kit::EngineTest;

TEST_F(Timers, ComeByDueTimeThenByOrderOfStarting) {
    std::vector<int> order;
    for (const int ms : {24, 10, 17, 15})
        after(ms, [&order, ms] { order.push_back(ms); });
    step(30);
    EXPECT_THAT(order, ElementsAre(10, 15, 17, 24));

    std::vector<std::pair<std::int64_t, int>> expected, seen;
    std::vector<int> ids;
    for (int i = 0; i < 500; ++i) {
        const int ms = static_cast<int>(eng::random() * 40);
        ids.push_back(after(ms, [&seen, i] { seen.emplace_back(nowMs(), i); }));
        if (i % 3 != 0)
            expected.emplace_back(30 + ms, i);
    }
    for (int i = 0; i < 500; i += 3)
        cancel(ids[i]);
    step(40);
    std::sort(expected.begin(), expected.end());
    EXPECT_EQ(seen, expected);
}

TEST_F(Timers, AZeroDelayWaitsForTheNextTurnOfTheSameInstant) {
    std::string order;
    app().on(App::FRAME, nullptr, [&] { order += "frame "; });
    step(34);
    order.clear();
    int id = 0;
    id = after(16, [&] {
        EXPECT_FALSE(pending(id));
        cancel(id);
        for (const double ms : {0.0, -5.0, std::nan("")})
            after(ms, [&] { order += std::to_string(nowMs()) + " "; });
        order += "outer ";
    });
    step(16);
    EXPECT_EQ(order, "outer frame 50 50 50 ");
}

TEST_F(Timers, RunBeforeTheFrameOfTheSameInstant) {
    std::int64_t framesBefore = 0;
    after(1000, [&] { framesBefore = engine().frameCount(); });
    step(1000);
    EXPECT_EQ(framesBefore, 59);
    EXPECT_EQ(engine().frameCount(), 60);
}

TEST_F(Timers, ARestartInTheLastTickStillCompletesTheFinishedRun) {
    std::string order;
    const auto timer = make<Timer>(10, 1);
    timer->on(Timer::TIMER, timer, [&] {
        EXPECT_FALSE(timer->running());
        order += std::to_string(nowMs());
        timer->start();
    });
    timer->on(Timer::TIMER_COMPLETE, timer, [&] { order += "c "; });
    timer->start();
    step(35);
    EXPECT_EQ(order, "10c 20c 30c ");
}

TEST_F(Timers, AlwaysRunAWholeDelay) {
    std::vector<std::int64_t> ticks;
    const auto timer = make<Timer>(100, 3);
    timer->on(Timer::TIMER, timer, [&] { ticks.push_back(nowMs()); });
    engine().stop();
    app().setBackground(true);

    timer->start();
    step(150);
    timer->start(); // changes nothing
    timer->stop();
    timer->start();
    step(120);
    timer->setDelay(40);
    step(1000);
    EXPECT_THAT(ticks, ElementsAre(100, 250, 310));
    EXPECT_EQ(timer->count(), 3);
}

TEST_F(Timers, OneThatNobodyHoldsLivesAsLongAsItIsHeard) {
    int ticks = 0;
    const auto listener = make<Object>();
    Ref<Timer> timer = make<Timer>(0);
    timer->start();
    timer->on(Timer::TIMER, listener, [&] { ++ticks; });
    const Weak<Timer> watched = std::exchange(timer, nullptr);
    step(20);
    EXPECT_EQ(ticks, 20) << "the shortest period is 1 ms";

    listener->dispose();
    step(0);
    EXPECT_EQ(watched, nullptr);
}

TEST_F(Timers, TheCalendarMovesWithTheClock) {
    setWallClock(1709243999500, -120); // half a second before 1 March 2024, two hours east
    EXPECT_EQ(localTime(wallMs()).day, 29);
    step(750);
    const LocalTime time = localTime(wallMs());
    EXPECT_THAT((std::array{time.year, time.month, time.day, time.hour, time.minute, time.second, time.ms}),
                ElementsAre(2024, 3, 1, 0, 0, 0, 250));
    EXPECT_EQ(zoneOffsetMin(), -120);
}

} // namespace
