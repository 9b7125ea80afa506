#include "engine/display/Stage.h"
#include "engine/formats/Value.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "engine/time/detail/Hooks.h"
#include "engine/time/detail/Reports.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"

#include <csignal>
#include <thread>

namespace {

using namespace eng;
using testing::ElementsAre;

class Turns : public kit::EngineTest {
protected:
    std::function<void()> note(std::string word) {
        return [this, word] { order += word + " "; };
    }

    std::string order;
};

TEST_F(Turns, GoFromTouchesOverReportsAndTimersToTheFrame) {
    stepFrames(2);
    stage().on(TouchEvent::TOUCH, nullptr, note("touch"));
    input().down(1, 10, 10);
    stage().on(DisplayObject::FRAME, nullptr, note("stage"));
    app().on(App::FRAME, nullptr, note("app"));
    call(0, note("scheduler"));
    after(1000.0 / 60, [&] {
        note("timer")();
        after(0, note("next-timer"));
        runOnWorker(
            Lane::Files, [] {}, note("next-report"));
    });
    stepFrames(1);
    EXPECT_EQ(order, "touch timer app stage scheduler next-report next-timer ");
}

TEST_F(Turns, AFrameListenerAddedInAFrameWaitsForTheNext) {
    Token adder = 0;
    adder = app().on(App::FRAME, nullptr, [&] {
        app().off(adder);
        app().on(App::FRAME, nullptr, note("app"));
        stage().on(DisplayObject::FRAME, nullptr, note("stage"));
    });
    stepFrames(2);
    EXPECT_EQ(order, "app stage ");
}

TEST_F(Turns, AStoppedEngineLeavesOnlyTheApplicationsFrame) {
    app().on(App::FRAME, nullptr, note("app"));
    stage().on(DisplayObject::FRAME, nullptr, note("stage"));
    call(0.02, note("call"));
    engine().stop();
    stepFrames(2);
    engine().start();
    stepFrames(2);
    EXPECT_EQ(order, "app app app stage app stage call ");
}

TEST_F(Turns, FramesDoNotDriftHoweverTimeIsStepped) {
    for (int i = 0; i < 3600; ++i)
        step(1000.0 / 60);
    stepFrames(3600);
    EXPECT_EQ(engine().frameCount(), 7200);
    EXPECT_EQ(nowMs(), 120000);

    engine().setFrameRate(30);
    engine().setFrameRate(500);
    step(1000);
    EXPECT_EQ(engine().frameCount(), 7230);
    EXPECT_EQ(engine().frameTime(), 1.0 / 30);
    EXPECT_EQ(takeLog().size(), 1u);
}

TEST_F(Turns, StepUntilStopsAfterTheTurnThatMadeItTrue) {
    after(123, note("done"));
    EXPECT_FALSE(stepUntil([&] { return !order.empty(); }, 100));
    EXPECT_TRUE(stepUntil([&] { return !order.empty(); }, 100));
    EXPECT_EQ(nowMs(), 123);
}

TEST_F(Turns, StepRefusesToNestAndToSpin) {
    after(0, [] { step(1); });
    step(0);
    EXPECT_THAT(takeUncaught(), ElementsAre("step inside a callback"));

    std::function<void()> again = [&] { after(0, again); };
    again();
    EXPECT_THAT([] { step(1); }, testing::ThrowsMessage<Error>("endless zero-delay chain"));
}

TEST_F(Turns, TheRootIsMadeInTheNextTurnAndStartsTheEngine) {
    engine().stop();
    stage().add(make<Sprite>());
    engine().on(Engine::CONTEXT_CREATED, nullptr, note("context"));
    engine().createRoot([] { return make<Sprite>(); },
                        [&](DisplayObject* root) { note(stage().at(0) == root ? "created" : "misplaced")(); });
    EXPECT_FALSE(engine().ready());
    step(0);
    EXPECT_TRUE(engine().ready() && engine().running());

    engine().loseContext();
    EXPECT_FALSE(engine().ready());
    step(0);
    EXPECT_TRUE(engine().ready());
    EXPECT_EQ(order, "created context context ");
}

TEST_F(Turns, InvokeWaitsForItsListener) {
    restart({.backend = Backend::Null, .arguments = {"--level=7", "--fast", "plain=1", "--query=a=b"}});
    step(100);
    app().on(App::INVOKE, nullptr, [&](Event& event) { note(event.dataAs<Invocation>()->arguments[0])(); });
    step(0);
    app().on(App::INVOKE, nullptr, note("again"));
    step(0);
    EXPECT_EQ(order, "--level=7 ");
    EXPECT_EQ(app().launch(), Value::object({{"level", "7"}, {"query", "a=b"}}));
}

TEST_F(Turns, ExitComesWhenTheHandlerHasReturned) {
    for (const auto type : {App::ACTIVATE, App::DEACTIVATE, App::EXITING})
        app().on(type, nullptr, note(std::string(type)));
    afterDeactivate(note("flush"));
    atRunEnd(note("end"));
    after(10, [&] {
        app().exit();
        app().exit();
        note("handler")();
    });
    after(10, note("too-late"));
    step(100);
    step(100);
    EXPECT_EQ(nowMs(), 10);
    restart();
    EXPECT_EQ(order, "handler deactivate flush exiting end ");
}

class RealTime : public testing::Test {
protected:
    const kit::TemporaryFolder storage;
    const Config realTime = {.backend = Backend::Null, .simulated = false, .storageDir = storage.path()};
};

TEST_F(RealTime, WorkersReportOnTheLoopsThreadAndFileWorkIsFinished) {
    const std::thread::id loopThread = std::this_thread::get_id();
    std::vector<int> reported;
    std::atomic<int> written = 0;
    const auto report = [&](int number) {
        EXPECT_EQ(std::this_thread::get_id(), loopThread);
        reported.push_back(number);
        if (number < 3)
            return;
        for (int i = 0; i < 50; ++i)
            runOnWorker(
                Lane::Files, [&] { ++written; }, [] { ADD_FAILURE(); });
        app().exit();
    };
    const int code = run(realTime, [&] {
        EXPECT_THROW(step(1), Error);
        for (const int number : {1, 2, 3})
            computeOnWorker(
                Lane::Files, [=] { return std::this_thread::get_id() != loopThread ? number : 99; }, report);
    });
    EXPECT_EQ(code, 0);
    EXPECT_THAT(reported, ElementsAre(1, 2, 3));
    EXPECT_EQ(written, 50);
}

TEST_F(RealTime, ASignalEndsTheApplicationInOrder) {
    std::string order;
    const int code = run(realTime, [&] {
        for (const auto type : {App::DEACTIVATE, App::EXITING})
            app().on(type, nullptr, [&](Event& event) { order += event.type + " "; });
        engine().start();
        call(0.03, [] { std::raise(SIGTERM); });
    });
    EXPECT_EQ(code, 0);
    EXPECT_EQ(order, "deactivate exiting ");
}

TEST_F(RealTime, AHitchCountsAsATenthOfASecond) {
    std::vector<double> times;
    run(realTime, [&] {
        engine().start();
        stage().on(DisplayObject::FRAME, nullptr, [&] {
            times.push_back(engine().frameTime());
            times.size() == 1 ? std::this_thread::sleep_for(std::chrono::milliseconds(150)) : app().exit();
        });
    });
    EXPECT_THAT(times, ElementsAre(1.0 / 60, 0.1));
}

} // namespace
