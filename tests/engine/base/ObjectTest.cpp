#include "engine/base/Callback.h"
#include "engine/base/Random.h"
#include "engine/base/RunState.h"
#include "engine/time/Promise.h"
#include "engine/time/Timer.h"
#include "engine/tween/Scheduler.h"
#include "kit/EngineTest.h"

namespace {

using namespace eng;
using Objects = kit::EngineTest;

/// Does as the test says in each phase of its life.
struct Puppet : Dispatcher {
    using Script = std::function<void(Puppet&)>;

    explicit Puppet(Script whenMade = {}, Script whenFreed = {}) : whenMade(whenMade), whenFreed(whenFreed) {}
    ~Puppet() override {
        if (whenFreed)
            whenFreed(*this);
    }
    void made() override {
        if (whenMade)
            whenMade(*this);
    }

    Script whenMade;
    Script whenFreed;
};

/// Gives the owner one callback of every kind; each captures the token.
void tieEverything(Object* owner, Dispatcher& bus, const std::shared_ptr<int>& calls) {
    const auto count = [calls] { ++*calls; };
    after(10, count, owner);
    bus.on("news", owner, count);
    call(0.01, count, owner);
    tween(nullptr, 0.01)->onDone(count)->owner(owner);
    const Deferred<int> answer;
    answer.promise().then(count, nullptr, owner);
    after(10, [answer] { answer.resolve(1); });
}

TEST_F(Objects, MadeReachesTheMostDerivedOverride) {
    struct Base : Object {
        void made() override { seen = kind(); }
        virtual std::string kind() const { return "base"; }
        std::string seen;
    };
    struct Derived : Base {
        std::string kind() const override { return "derived"; }
    };
    EXPECT_EQ(make<Derived>()->seen, "derived");
}

TEST_F(Objects, SurviveWhatMadeDoesToThem) {
    const auto lent = make<Puppet>([](Puppet& self) { Ref<Puppet> passing = &self; });
    EXPECT_FALSE(lent->disposed());

    const auto shortLived = make<Puppet>([](Puppet& self) { self.dispose(); });
    step(0);
    EXPECT_TRUE(shortLived->disposed());

    Weak<Puppet> failed;
    const auto failing = [&](Puppet& self) {
        failed = &self;
        self.holdSelf(true);
        after(
            0, [] { ADD_FAILURE(); }, &self);
        throw Error("no art");
    };
    EXPECT_THROW(make<Puppet>(failing), Error);
    EXPECT_TRUE(failed->disposed());
    step(0);
    EXPECT_EQ(failed, nullptr);
}

TEST_F(Objects, AConstructorThatThrowsLeavesNothingBehind) {
    struct Broken : Object {
        explicit Broken(Weak<Object>& seen) {
            seen = this;
            after(
                0, [] { ADD_FAILURE(); }, this);
            throw Error("broken");
        }
    };
    Weak<Object> seen;
    EXPECT_THROW(make<Broken>(seen), Error);
    EXPECT_EQ(seen, nullptr);
    step(0);
}

TEST_F(Objects, DisposedInTheirOwnCallbackTheyLiveToTheEndOfTheTurn) {
    Ref<Puppet> dialog = make<Puppet>();
    const Weak<Puppet> watched = dialog;
    std::string heard;
    const auto close = [&, text = std::string("long enough to lie on the heap")] {
        dialog->dispose();
        dialog->dispose();
        dialog.reset();
        heard = text;
    };
    after(5, close, dialog);
    after(5, [&] { heard += watched && watched->disposed() ? ", readable" : ", gone"; });
    step(5);
    EXPECT_EQ(heard, "long enough to lie on the heap, readable");
    EXPECT_EQ(watched, nullptr);
}

TEST_F(Objects, TheEndOfAnOwnerDropsItsCallbacksWithWhatTheyCaptured) {
    const auto bus = make<Dispatcher>();
    for (const bool disposing : {true, false}) {
        const auto calls = std::make_shared<int>(0);
        auto owner = make<Object>();
        tieEverything(owner, *bus, calls);
        disposing ? owner->dispose() : owner.reset();

        EXPECT_EQ(calls.use_count(), 1);
        EXPECT_FALSE(bus->has("news"));
        step(100);
        EXPECT_EQ(*calls, 0);
    }
}

TEST_F(Objects, ACallbackMayHoldTheLastReferenceToItsOwner) {
    using Action = std::function<void()>;
    const std::function<void(Action, Object*)> kinds[] = {
        [](Action action, Object* owner) { tween(nullptr, 0.01)->onDone(action)->owner(owner); },
        [](Action action, Object* owner) { tween(nullptr, 0.01)->onUpdate(action)->onDone(action)->owner(owner); },
        [](Action action, Object* owner) { call(1, action, owner)->stop(); },
        [](Action action, Object* owner) { Callback<>(action, owner)(); },
        [](Action action, Object* owner) { Deferred<>().promise().then(action, nullptr, owner); },
        [](Action action, Object* owner) { after(1, action, owner); },
        [](Action action, Object* owner) { make<Dispatcher>()->on("news", owner, action); },
    };
    for (const auto& start : kinds) {
        Ref<Object> owner = make<Object>();
        const Weak<Object> watched = owner;
        start([owner] {}, owner);
        owner.reset();
        step(100);
        EXPECT_EQ(watched, nullptr);
    }

    // The same where the callback itself is what goes last.
    Ref<Object> owner = make<Object>();
    Callback<> callback([owner] {}, owner);
    const Weak<Object> watched = std::exchange(owner, nullptr);
    callback.reset();
    EXPECT_EQ(watched, nullptr);
}

TEST_F(Objects, WhatIsTiedAfterTheDisposalLives) {
    const auto bus = make<Dispatcher>();
    const auto calls = std::make_shared<int>(0);
    const auto owner = make<Object>();
    owner->dispose();
    tieEverything(owner, *bus, calls);
    bus->emit("news");
    step(100);
    EXPECT_EQ(*calls, 5);
}

TEST_F(Objects, ACallbackThatEndsItsOwnerRunsToItsEnd) {
    auto owner = make<Object>();
    std::string heard;
    Callback<int> callback;
    callback = Callback<int>(
        [&, text = std::string(40, 'x')](int length) {
            owner->dispose();
            callback.reset();
            heard = text.substr(0, length);
        },
        owner);
    callback(2);
    callback(3);
    EXPECT_EQ(heard, "xx");
}

TEST_F(Objects, ADestructorMayDisposeAndLendItsObject) {
    int freed = 0;
    make<Puppet>(nullptr, [&](Puppet& self) {
        const Ref<Puppet> passing = &self;
        EXPECT_EQ(Weak<Puppet>(&self), nullptr);
        self.holdSelf(true);
        self.dispose();
        ++freed;
    });
    step(0);
    EXPECT_EQ(freed, 1);
}

TEST_F(Objects, HoldThemselvesUntilTheirWorkIsDone) {
    const Weak<Puppet> loader = make<Puppet>([](Puppet& self) {
        self.holdSelf(true);
        self.holdSelf(true);
        after(
            50, [&self] { self.holdSelf(false); }, &self);
    });
    step(49);
    EXPECT_NE(loader, nullptr);
    step(1);
    EXPECT_EQ(loader, nullptr);
}

TEST_F(Objects, ARunLeavesNothingToTheNext) {
    struct Counter {
        int value = 0;
        Ref<Object> held;
    };
    const std::size_t atStart = Object::liveCount();
    const double firstDraw = eng::random();
    {
        // Its destructor asks for a state that is gone by then.
        const auto busy = make<Puppet>(nullptr, [](Puppet&) { ++runState<Counter>().value; });
        runState<Counter>() = {7, busy};
        busy->holdSelf(true);
        after(1e6, [busy] {});
        tween(busy, 1)->repeat(0)->next(tween(busy, 1));
        app().on(App::FRAME, nullptr, [busy] {});
        const auto timer = make<Timer>(10);
        timer->on(Timer::TIMER, nullptr, [busy] {});
        timer->start();
        step(100);
    }
    restart();
    EXPECT_EQ(Object::liveCount(), atStart);
    EXPECT_EQ(runState<Counter>().value, 0);
    EXPECT_EQ(nowMs(), 0);
    EXPECT_EQ(eng::random(), firstDraw);
}

using Chance = kit::EngineTest;

TEST_F(Chance, ShuffleDrawsEveryOrderAlike) {
    std::map<std::string, int> seen;
    for (int i = 0; i < 6000; ++i) {
        std::string letters = "abc";
        shuffle(letters);
        ++seen[letters];
    }
    EXPECT_EQ(seen.size(), 6u);
    for (const auto& [order, count] : seen)
        EXPECT_NEAR(count, 1000, 100) << order;
}

TEST_F(Chance, EffectsDoNotShiftTheDrawsOfTheRules) {
    const double undisturbed = eng::random();
    restart();
    EXPECT_NE(effectRandom(), undisturbed);
    EXPECT_EQ(eng::random(), undisturbed);
    restart({.backend = Backend::Null, .seed = 2});
    EXPECT_NE(eng::random(), undisturbed);
}

} // namespace
