#include "SuperTest.h"
#include "engine/base/Random.h"
#include "engine/time/Clock.h"
#include "match3/play/TaskDelay.h"
#include "match3/specials/supers/WaveRing.h"

#include <set>

namespace game {
namespace {

using SuperPair = SuperTest;

TEST(WaveRings, CoverTheBoardOnceAndPushOutward) {
    const struct {
        Slot first, second;
        std::size_t rings;
    } cases[] = {
        {{4, 4}, {5, 4}, 5}, {{4, 4}, {3, 4}, 6}, {{0, 0}, {1, 0}, 9}, {{8, 8}, {8, 7}, 8}, {{2, 3}, {2, 4}, 7}};
    for (const auto& [first, second, count] : cases) {
        const std::vector<WaveRing> rings = waveRings(first, second);
        ASSERT_EQ(rings.size(), count);
        const auto distance = [a = first.point(), b = second.point()](GridPoint p) {
            const auto from = [p](GridPoint end) { return std::max(std::abs(p.x - end.x), std::abs(p.y - end.y)); };
            return std::min(from(a), from(b));
        };
        std::multiset<Slot> covered{first, second};
        for (int radius = 1; const WaveRing& ring : rings) {
            EXPECT_EQ(std::ssize(ring), 8 * radius + 2);
            for (const WavePoint& point : ring) {
                EXPECT_EQ(distance(point.pos), radius);
                EXPECT_EQ(distance(point.pos + point.direction), radius + 1);
                if (Slot(point.pos))
                    covered.emplace(point.pos);
            }
            ++radius;
        }
        EXPECT_EQ(covered, std::multiset<Slot>(ALL_SLOTS.begin(), ALL_SLOTS.end()));
    }
}

TEST_F(SuperPair, ClearsTheBoardRingByRingWithoutItsOwnEffects) {
    playAmong("rwy", {{{4, 4}, "bS"}, {{5, 4}, "vS"}, {{2, 4}, "+>r"}, {{8, 8}, "+<>^_g"}});
    Finger::drag({4, 4}, {5, 4});
    std::vector<double> pauses;
    std::int64_t last = 0;
    stepUntil(
        [&] {
            if (const auto* delay = dynamic_cast<TaskDelay*>(game().taskManager()->currentTask()))
                if (std::exchange(last, delay->id()) != delay->id())
                    pauses.push_back(delay->delayMs());
            return currentTask() == "TaskFall";
        },
        TURN_LIMIT_MS);
    stepFrames(1);

    EXPECT_EQ(pauses, (std::vector<double>{172, 157, 143, 130}));
    EXPECT_EQ(Slots(gone.begin(), gone.begin() + 5), (Slots{{5, 4}, {4, 4}, {6, 3}, {6, 5}, {5, 3}}));
    EXPECT_EQ(gone.size(), 80u);
    EXPECT_FALSE(isGone({8, 8}));
    EXPECT_EQ(countTasks({"TaskPlayWave@11", "TaskSuperFruit"}), (std::vector{4, 0}));
    EXPECT_EQ(left(), 20) << "it is no move";
}

TEST_F(SuperPair, SetsOffOtherSupersAndLeavesSurvivorsInPlace) {
    playAmong("rwv", {{{0, 0}, "gS"}, {{0, 1}, "gS"}, {{5, 5}, "yS"}, {{8, 7}, "bS"}});
    const Fruit* survivor = at({8, 7});
    swap({0, 0}, {0, 1});
    EXPECT_EQ(currentTask(), "TaskSuperFruitBlue");
    EXPECT_GE(countTasks({"TaskYellowRows"})[0], 1);
    EXPECT_EQ(survivor->matrix().apply(Point()), survivor->slot().corner());
}

/// A first run of the game tells when each kind of task ends. Then the level is left in the very turns in which that
/// happens, from a timer and from the frame.
TEST_F(SuperPair, TheLevelCanBeLeftInTheInstantInWhichATaskEnds) {
    const std::function<void()> games[] = {
        [] {
            Finger::drag({4, 4}, {5, 4});
        },
        [this] {
            hit({4, 4});
            for (const Slot slot : Slots{{7, 7}, {0, 0}, {2, 6}})
                tap(slot);
        },
    };
    const auto prepare = [this] {
        seedRandom(1);
        playAmong("rwy", {{{4, 4}, "bS"}, {{5, 4}, "vS"}});
        stopWatching();
        return nowMs();
    };
    for (const auto& begin : games) {
        std::map<std::string, std::int64_t> ends;
        const std::int64_t start = prepare();
        begin();
        do {
            const std::string task = currentTask();
            ASSERT_TRUE(stepUntil([&] { return currentTask() != task; }, TURN_LIMIT_MS));
            ends.emplace(task, nowMs() - start);
        } while (currentTask() != "TaskWait");
        for (const auto& [task, duration] : ends) {
            SCOPED_TRACE(task);
            const std::int64_t over = prepare() + duration;
            const auto leaveNow = [&] {
                if (nowMs() == over)
                    screen().dispose();
            };
            const auto watch = make<Object>();
            after(static_cast<double>(duration), leaveNow, watch);
            app().on("frame", watch, leaveNow);
            begin();
            step(static_cast<double>(over - nowMs()) + 3000);
        }
    }
}

} // namespace
} // namespace game
