#include "engine/display/Sprite.h"
#include "kit/EngineTest.h"

namespace {

using namespace eng;
using testing::ElementsAre;

struct Ear : Object {
    Ear(std::string& heard, char letter) : heard(heard), letter(letter) {}
    void hear() { heard += letter; }
    void shout(Event&) const { heard += '!'; }

    std::string& heard;
    char letter;
};

class Events : public kit::EngineTest {
protected:
    std::string send() {
        heard.clear();
        bus->emit("news");
        return heard;
    }

    std::string heard;
    Ref<Dispatcher> bus = make<Dispatcher>();
    Ref<Ear> a = make<Ear>(heard, 'a');
    Ref<Ear> b = make<Ear>(heard, 'b');
    Ref<Ear> c = make<Ear>(heard, 'c');
};

TEST_F(Events, TheReceiversAreFixedWhenADeliveryStarts) {
    bus->on("news", a, [&] {
        bus->off("news", b, &Ear::hear);
        bus->off("news", c, &Ear::hear);
        c->dispose();
        bus->on("news", a, &Ear::hear);
    });
    bus->on("news", b, &Ear::hear);
    bus->on("news", c, &Ear::hear);
    EXPECT_EQ(send(), "b");
    EXPECT_EQ(send(), "a");
}

TEST_F(Events, ADeliveryOutlivesItsDispatcherAndTheListenersOwners) {
    bus->on("news", a, [&, text = std::string(40, 'x')] {
        std::exchange(bus, nullptr)->dispose();
        a.reset();
        c.reset();
        heard += text[0];
    });
    bus->on("news", b, &Ear::hear);
    bus->on("news", c, &Ear::hear);
    EXPECT_EQ(send(), "xb");
}

TEST_F(Events, AMethodListensOnceAndPriorityGoesFirst) {
    bus->on("news", a, &Ear::hear);
    bus->on("news", b, &Ear::hear);
    bus->on("news", a, &Ear::hear, 5000);
    bus->on("news", a, &Ear::shout, -1);
    bus->on("news", c, &Ear::hear, 1000);
    const Token token = bus->on("news", nullptr, [&] { heard += 'f'; });
    EXPECT_EQ(send(), "cabf!");

    bus->off(token);
    bus->off("news", a, &Ear::hear);
    EXPECT_EQ(send(), "cb!");
    bus->offAll("news");
    EXPECT_FALSE(bus->has("news"));
}

TEST_F(Events, AHandlerMayHoldTheLastReferenceToAnotherListenersOwner) {
    bus->on("news", a, [kept = b] {});
    bus->on("news", b, [kept = c] {});
    bus->on("other", c, &Ear::hear);
    const Weak<Ear> last = std::exchange(c, nullptr);
    b.reset();
    bus.reset();
    EXPECT_EQ(last, nullptr);
}

TEST_F(Events, AHandlerThatThrowsEndsOnlyItself) {
    std::vector<Uncaught> seen;
    app().onUncaught([&](Uncaught& error) { seen.push_back(error); });
    bus->on("news", a, &Ear::hear);
    bus->on("news", nullptr, [] { throw Error("bad cell", 1009); });
    bus->on("news", b, &Ear::hear);

    EXPECT_EQ(send(), "ab");
    EXPECT_THAT(takeUncaught(), ElementsAre("bad cell"));
    ASSERT_EQ(seen.size(), 1u);
    EXPECT_EQ(seen[0].id, 1009);
    EXPECT_EQ(seen[0].name, "Error");
    EXPECT_NE(seen[0].stack, "");
}

TEST_F(Events, AnErrorInsideAnErrorHandlerIsOnlyPrinted) {
    app().onUncaught([](Uncaught&) { throw std::logic_error("worse"); });
    app().onUncaught([&](Uncaught& error) { heard += error.message; });
    bus->on("news", nullptr, [] { throw "bad"; });

    testing::internal::CaptureStderr();
    EXPECT_EQ(send(), "bad");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "Uncaught logic_error: worse\n");
    EXPECT_THAT(takeUncaught(), ElementsAre("bad"));
}

TEST_F(Events, StopAndPrevent) {
    bus->on("news", nullptr, [](Event& event) {
        event.prevent();
        event.stop();
    });
    bus->on("news", a, &Ear::hear);
    EXPECT_TRUE(bus->dispatch(Event("news")));
    EXPECT_FALSE(bus->dispatch(Event("news", false, true)));
    EXPECT_EQ(heard, "");
    EXPECT_EQ(toText(Event("news", true)), "[Event type=\"news\" bubbles=true cancelable=false]");
}

TEST_F(Events, BubbleAlongTheChainThatTheyStartedOn) {
    const auto root = make<Sprite>(), panel = make<Sprite>(), button = make<Sprite>();
    root->add(panel);
    panel->add(button);
    button->on("news", nullptr, [&] { panel->removeFromParent(); });
    root->on("news", nullptr,
             [&](Event& event) { heard += event.target == button && event.current == root ? "r" : "?"; });

    button->dispatch(Event("news", true));
    button->dispatch(Event("news", true));
    EXPECT_EQ(heard, "r");
}

} // namespace
