#include "kit/LevelTest.h"

#include "engine/base/Error.h"
#include "engine/time/Run.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

/// Writes its letter when it starts, then does what it was given.
class Probe : public Task {
public:
    Probe(std::string& trace, char letter, std::function<void(Probe&)> action)
        : _trace(trace), _letter(letter), _action(std::move(action)) {}

    void start() override {
        Task::start();
        _trace += _letter;
        _action(*this);
    }
    void destroy() override { destroyed = true; }

    bool destroyed = false;

private:
    std::string& _trace;
    char _letter;
    std::function<void(Probe&)> _action;
};

class Scheduling : public kit::LevelTest {
protected:
    Scheduling() {
        start("r g r\nb r y");
        tasks().destroy();
    }

    TaskManager& tasks() { return *game().taskManager(); }
    Ref<Probe> quick(char letter) {
        return make<Probe>(trace, letter, [](Probe& task) { task.finish(); });
    }
    Ref<Probe> holding(char letter) {
        return make<Probe>(trace, letter, [](Probe&) {});
    }
    static Ref<Probe> permanent(Ref<Probe> task) {
        task->setPermanent(true);
        return task;
    }

    std::string trace;
};

TEST_F(Scheduling, TakesTheHighestPriorityThenTheListOrderOneTaskAFrame) {
    tasks().addTask(quick('d'), 1);
    tasks().addTask(quick('e'), 1);
    tasks().addUrgentTask(quick('c'), 1);
    tasks().addUrgentTask(quick('b'));
    tasks().addTask(quick('f'), 0);
    tasks().addTask(quick('a'));
    EXPECT_EQ(tasks().maxPriority(), 2);

    tasks().play();
    for (const char* expected : {"", "a", "ab", "abc", "abcd", "abcde", "abcdef", "abcdef"}) {
        EXPECT_EQ(trace, expected);
        stepFrames(1);
    }
}

TEST_F(Scheduling, RotatesPermanentTasksWithinOneCallAndLetsHigherOnesIn) {
    const auto wait = permanent(holding('W'));
    tasks().addTask(permanent(quick('A')), 0);
    tasks().addTask(wait, 0);
    tasks().addTask(permanent(quick('B')), 0);
    tasks().play();
    wait->finish();
    EXPECT_EQ(trace, "AWBAW");

    tasks().addTask(quick('x'), 12);
    stepFrames(3);
    EXPECT_EQ(trace, "AWBAW") << "adding starts nothing";
    wait->finish();
    wait->finish();
    stepFrames(1);
    EXPECT_EQ(trace, "AWBAWxBAW");
}

TEST_F(Scheduling, GivesTheFrameBackWhenNoTaskOfTheCycleWaits) {
    tasks().addTask(permanent(quick('A')), 0);
    tasks().play();
    const std::size_t first = trace.size();
    stepFrames(1);
    EXPECT_EQ(trace.size(), 2 * first);
}

TEST_F(Scheduling, PausesATerminableTaskAndLetsAnyOtherEnd) {
    const auto wait = permanent(holding('W'));
    wait->setCanTerminate(true);
    tasks().addTask(wait, 0);
    tasks().play();
    tasks().stop();
    tasks().play();
    EXPECT_EQ(trace, "WW");

    tasks().addTask(make<TaskDelay>(100), 1);
    tasks().addTask(quick('x'), 1);
    tasks().skip();
    stepFrames(1);
    tasks().skip();
    tasks().stop();
    step(500);
    EXPECT_EQ(currentTask(), "Probe") << "the delay ran out during the pause";
    EXPECT_EQ(trace, "WW");
    tasks().play();
    EXPECT_EQ(trace, "WWxW");
}

TEST_F(Scheduling, StartsATaskOnceWhenAPauseFallsBetweenItsChoiceAndItsStart) {
    tasks().addTask(holding('x'));
    tasks().play();
    tasks().stop();
    stepFrames(3);
    EXPECT_EQ(trace, "");
    tasks().play();
    stepFrames(3);
    EXPECT_EQ(trace, "x");
}

TEST_F(Scheduling, DropsAFailingTaskAndGoesOnAfter200Ms) {
    expectTaskErrors = true;
    const auto failing = permanent(make<Probe>(trace, 'F', [](Probe&) { throw Error("broken", 7); }));
    tasks().addTask(failing, 0);
    tasks().addTask(permanent(holding('W')), 0);
    tasks().play();
    step(190);
    EXPECT_EQ(trace, "F");
    EXPECT_TRUE(failing->destroyed);
    EXPECT_FALSE(tasks().hasTaskInStack(failing));
    step(20);
    EXPECT_EQ(trace, "FW");
}

TEST_F(Scheduling, DoesNotRetryAfterAFailureWhenATaskWasChosenMeanwhile) {
    expectTaskErrors = true;
    const auto next = holding('n');
    tasks().addTask(make<Probe>(trace, 'F', [](Probe&) { throw Error("broken"); }), 1);
    tasks().addTask(next, 1);
    tasks().play();
    step(50);
    tasks().play();
    step(500);
    EXPECT_EQ(trace, "Fn");
    EXPECT_FALSE(next->destroyed);
}

TEST_F(Scheduling, SurvivesATaskThatEndsItsOwnLevel) {
    const auto queued = quick('q');
    tasks().addTask(make<Probe>(trace, 'R', [this](Probe& task) {
        game().restartLevel();
        task.finish();
    }));
    tasks().addTask(queued, 0);
    tasks().play();
    settle();
    EXPECT_EQ(trace, "R");
    EXPECT_TRUE(queued->destroyed);
    EXPECT_EQ(currentTask(), "TaskWait");
}

} // namespace
} // namespace game
