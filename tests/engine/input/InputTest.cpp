#include "engine/input/Input.h"
#include "engine/display/Quad.h"
#include "engine/input/TouchEvent.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"

namespace {

using namespace eng;

/// A root with the squares "a" (0..100) and "b" (100..200) side by side.
class Touches : public kit::EngineTest {
protected:
    Touches() {
        root->setName("root");
        stage().add(root);
    }

    Ref<Quad> square(const std::string& name, double x, Sprite* parent) {
        const auto quad = make<Quad>(100, 100);
        quad->setName(name);
        quad->setX(x);
        parent->add(quad);
        listen(quad);
        return quad;
    }

    /// Notes the phases of the touches on the object, or "lost" for an event without one.
    void listen(DisplayObject* object) {
        object->on(TouchEvent::TOUCH, object, [this, object](TouchEvent& event) {
            constexpr const char* PHASES[] = {"hover", "began", "moved", "still", "ended"};
            std::string phases;
            for (const Touch* touch : event.touches(object)) {
                phases += std::string(phases.empty() ? "" : "+") + PHASES[static_cast<int>(touch->phase)];
                place = pos(*touch, object);
                way = movement(*touch, object);
            }
            heard += object->name() + ":" + (phases.empty() ? "lost" : phases) + " ";
        });
    }

    /// What was heard since the last call, after one more frame.
    std::string frame() {
        stepFrames(1);
        return std::exchange(heard, "");
    }

    std::string heard;
    Point place;
    Point way;
    Ref<Sprite> root = make<Sprite>();
    Ref<Quad> a = square("a", 0, root);
    Ref<Quad> b = square("b", 100, root);
};

TEST_F(Touches, ATransparentQuadTakesThemAndAnUntouchableOneDoesNot) {
    const auto cover = square("cover", 0, root);
    cover->setAlpha(0);
    EXPECT_FALSE(kit::reachable(a));
    kit::tap("root/a");
    cover->setTouchable(false);
    kit::tap("root/a");
    EXPECT_EQ(heard, "cover:began cover:ended a:began a:ended ");
}

TEST_F(Touches, StayWithTheChainOnWhichTheyBegan) {
    kit::drag("a", "b", 0);
    EXPECT_EQ(heard, "a:began a:moved a:ended ");
    EXPECT_EQ(place, (Point{150, 50}));
}

TEST_F(Touches, PressAndReleaseInOneFrameAreTwoRounds) {
    listen(root);
    input().tap(100, 0);
    EXPECT_EQ(frame(), "b:began root:began b:ended root:ended ");
    EXPECT_EQ(frame(), "");
}

TEST_F(Touches, MovesWithinAFrameAreMerged) {
    a->setScale(2);
    kit::press({10, 10});
    for (int i = 1; i <= 20; ++i)
        input().move(1, 10 + 2 * i, 10);
    EXPECT_EQ(frame(), "a:began a:moved ");
    EXPECT_EQ(way, (Point{20, 0})) << "40 on the stage";
    input().move(1, 50, 10);
    EXPECT_EQ(frame(), "");
}

TEST_F(Touches, AParentHearsTwoFingersInOneEvent) {
    listen(root);
    input().down(2, 150, 10);
    EXPECT_EQ(frame(), "b:began root:began ");
    input().down(1, 10, 10);
    EXPECT_EQ(frame(), "a:began root:still+began ");
    for (const double y : {20, 30}) {
        input().move(1, 10, y);
        input().move(2, 150, y);
    }
    EXPECT_EQ(frame(), "b:moved root:moved+moved a:moved ");
}

TEST_F(Touches, OneThatHadCompanyIsNotAlone) {
    std::string alone;
    a->on(TouchEvent::TOUCH, a, [&](TouchEvent& event) {
        if (const Touch* touch = event.touch(a, TouchPhase::Ended))
            alone += touch->isAlone ? "yes " : "no ";
    });
    for (const bool hasCompany : {false, true, false}) {
        kit::press(a);
        if (hasCompany) {
            input().down(2, 500, 500);
            input().up(2);
        }
        kit::release();
        input().hover(10, 20); // a mouse at rest is none
        stepFrames(1);
    }
    EXPECT_EQ(alone, "yes no yes ");

    alone.clear();
    input().down(2, 500, 500);
    stepFrames(1);
    for (const double way : {0, 20, 80}) {
        kit::press(a);
        input().move(2, 500 + way, 500);
        kit::release();
    }
    kit::press(a);
    kit::moveTo({10, 100});
    kit::release();
    EXPECT_EQ(alone, "yes yes no no ") << "who rests may tremble, and whoever drags beside them is one of two";
}

TEST_F(Touches, StopEndsOnlyTheWalkOfItsOwnChain) {
    listen(root);
    a->on(TouchEvent::TOUCH, a, [](Event& event) { event.stop(); });
    input().down(1, 10, 10);
    input().down(2, 150, 10);
    EXPECT_EQ(frame(), "a:began b:began root:began+began ");
}

TEST_F(Touches, ALockLetsNoClickThrough) {
    kit::press(a);
    root->setTouchable(false);
    EXPECT_EQ(frame(), "a:began a:lost ");
    root->setTouchable(true);
    kit::release();
    EXPECT_EQ(frame(), "");

    kit::press(a);
    root->setTouchGroup(true);
    kit::release();
    EXPECT_EQ(frame(), "a:began a:lost ");
    root->setTouchGroup(false);

    b->on(TouchEvent::TOUCH, b, [&] { root->setVisible(false); });
    input().tap(150, 10);
    EXPECT_EQ(frame(), "b:began b:lost ") << "also within one frame";
}

TEST_F(Touches, WhatIsDisposedInItsHandlerIsSkippedFromThenOn) {
    listen(root);
    const Weak<Quad> watched = a;
    a->on(TouchEvent::TOUCH, a, [&] { std::exchange(a, nullptr)->dispose(); });
    root->on(TouchEvent::TOUCH, root, [&] { EXPECT_EQ(watched->name(), "a"); });
    kit::press({10, 10});
    square("newcomer", 0, root);
    kit::release();
    EXPECT_EQ(heard, "a:began root:began root:ended ");
    EXPECT_EQ(watched, nullptr);
}

TEST_F(Touches, AShapeThatThrowsLosesOnlyThatTouch) {
    struct Broken : Sprite {
        bool hits(Point) override { throw Error("no shape"); }
    };
    const auto broken = make<Broken>();
    root->add(broken);
    input().tap(10, 10);
    EXPECT_EQ(frame(), "");
    EXPECT_THAT(takeUncaught(), testing::ElementsAre("no shape"));

    broken->dispose();
    input().tap(10, 10);
    EXPECT_EQ(frame(), "a:began a:ended ");
}

TEST_F(Touches, TheMouseHoversLeavesAndHoversAgainAfterARelease) {
    listen(root);
    input().hover(10, 10);
    EXPECT_EQ(frame(), "a:hover root:hover ");
    input().hover(150, 10);
    EXPECT_EQ(frame(), "a:lost b:hover root:hover ");
    input().down(Input::MOUSE, 150, 10);
    input().up(Input::MOUSE, 10, 10);
    EXPECT_EQ(frame(), "b:began root:began b:ended root:ended a:hover root:hover ");
    EXPECT_EQ(stage().pointer(), (Point{10, 10}));
}

TEST_F(Touches, AMouseAtRestGivesWayToAFinger) {
    input().hover(10, 10);
    frame();
    input().tap(10, 10);
    EXPECT_THAT(frame(), testing::EndsWith("a:began a:ended "));
}

TEST_F(Touches, TheMovesOfAPressedMouseAreHeldBackUntilTheyAddUp) {
    input().down(Input::MOUSE, 10, 10);
    frame();
    for (const double x : {14, 18, 20}) {
        input().move(Input::MOUSE, x, 12);
        EXPECT_EQ(frame(), "");
    }
    input().move(Input::MOUSE, 21, 13);
    EXPECT_EQ(frame(), "a:moved ");
    EXPECT_EQ(way, (Point{11, 3}));

    input().move(Input::MOUSE, 23, 13);
    frame();
    input().up(Input::MOUSE);
    EXPECT_EQ(frame(), "a:ended a:hover ");
    EXPECT_EQ(place, (Point{23, 13}));
}

TEST_F(Touches, TheWheelDragsWhatScrollsAndClicksNothingOnIt) {
    input().scroll({10, 10}, {0, -240});
    EXPECT_EQ(frame(), "") << "nothing scrolls";

    listen(root);
    root->setScrolling(Scrolling::Both);
    Point dragged;
    root->on(TouchEvent::TOUCH, root, [&](TouchEvent& event) {
        if (const Touch* touch = event.touch(root, TouchPhase::Moved))
            dragged = dragged + movement(*touch, root);
    });
    input().hover(10, 10);
    frame();
    input().scroll({10, 10}, {0, -240});
    EXPECT_EQ(frame(), "a:lost root:began root:moved ");
    input().scroll({10, 10}, {30, -240});
    input().hover(150, 10);
    std::string phases = frame();
    while (phases == "root:moved ")
        phases = frame();
    EXPECT_EQ(phases, "root:moved root:ended b:hover root:hover ");
    EXPECT_EQ(dragged, (Point{30, -480}));
    EXPECT_EQ(stage().pointer(), (Point{150, 10}));
}

TEST_F(Touches, TheFineStepsOfATouchpadAddUp) {
    root->setScrolling(Scrolling::Both);
    Point dragged;
    root->on(TouchEvent::TOUCH, root, [&](TouchEvent& event) {
        if (const Touch* touch = event.touch(root, TouchPhase::Moved))
            dragged = dragged + movement(*touch, root);
    });
    for (int step = 0; step < 30; ++step) {
        input().scroll({10, 10}, {0, -4});
        frame();
    }
    EXPECT_EQ(dragged, (Point{0, -120}));

    input().scroll({10, 10}, {0, -240});
    frame();
    app().setBackground(true);
    app().setBackground(false);
    dragged = {};
    input().scroll({10, 10}, {0, -12});
    frame();
    EXPECT_EQ(dragged, (Point{0, -12})) << "the rest of a turn is lost with the window";
}

TEST_F(Touches, TheWheelMovesARowSidewaysAndGivesWayToAPress) {
    root->setScrolling(Scrolling::Horizontal);
    listen(root);
    input().scroll({10, 10}, {0, -240});
    frame();
    EXPECT_TRUE(way.x < 0 && way.y == 0);
    input().down(Input::MOUSE, 150, 10);
    EXPECT_EQ(frame(), "root:ended a:hover root:hover a:lost b:began root:began ");
    input().scroll({150, 10}, {0, -240});
    EXPECT_EQ(frame(), "") << "a hand holds something";
}

TEST_F(Touches, AreLostWhenTheWindowIsMinimised) {
    input().down(Input::MOUSE, 10, 10);
    input().down(Input::FINGER, 150, 10);
    app().setBackground(true);
    app().setBackground(false);
    EXPECT_EQ(frame(), "a:began b:began a:lost b:lost ");
    input().hover(50, 50);
    input().up(Input::FINGER);
    EXPECT_EQ(frame(), "a:hover ");
    input().down(Input::MOUSE, 50, 50);
    EXPECT_EQ(frame(), "a:began ");
}

TEST_F(Touches, CtrlMirrorsTheMouseAtTheCentre) {
    b->setPosition(980, 1820);
    input().setPinching(true);
    input().down(Input::MOUSE, 10, 20);
    input().setPinching(false);
    input().move(Input::MOUSE, 30, 20);
    EXPECT_EQ(frame(), "a:began b:began a:moved b:moved ");
    EXPECT_EQ(place, (Point{70, 80}));
    input().up(Input::MOUSE);
    EXPECT_EQ(frame(), "a:ended b:ended a:hover ");
}

TEST_F(Touches, AStoppedEngineLeavesOnlyTheOverlay) {
    square("alert", 500, stage().overlay());
    kit::press(a);
    engine().stop();
    kit::release();
    kit::tap(b);
    kit::tap("alert");
    EXPECT_EQ(frame(), "a:began alert:began alert:ended ");
    engine().start();
    EXPECT_EQ(frame(), "a:lost ");
}

TEST_F(Touches, ADragIsSpreadOverItsFrames) {
    input().drag({10, 10}, {40, 10}, 0.05);
    EXPECT_EQ(frame(), "a:began ");
    EXPECT_EQ(frame(), "a:moved ");
    EXPECT_EQ(place, (Point{20, 10}));
    stepFrames(1);
    EXPECT_EQ(frame(), "a:moved a:moved a:ended ");
    EXPECT_EQ(place, (Point{40, 10}));
}

using Keys = Touches;

TEST_F(Keys, GoToTheStageThenToTheFocusAndBeforeTouches) {
    stage().on(KeyEvent::KEY_DOWN, root, [&](KeyEvent& event) {
        heard += "stage:" + event.text + " ";
        if (event.code == Key('s'))
            event.stop();
    });
    a->on(KeyEvent::KEY_DOWN, a, [&](KeyEvent& event) { heard += "a:" + event.text + " "; });
    stage().focus(a);
    input().down(1, 150, 10);
    input().key(Key('k'), "k");
    input().key(Key('s'), "s");
    EXPECT_EQ(frame(), "stage:k a:k stage:s b:began ");
    EXPECT_EQ(stage().focused(), nullptr);
}

TEST_F(Keys, BackEndsTheApplicationUnlessPreventedOrCaptured) {
    const Token guard = stage().on(KeyEvent::KEY_DOWN, root, [](Event& event) { event.prevent(); });
    input().key(Key::Back);
    frame();
    stage().off(guard);
    input().captureKeys(a);
    input().key(Key::Back);
    frame();
    EXPECT_FALSE(app().exiting());

    input().captureKeys(nullptr);
    input().key(Key::Back);
    frame();
    EXPECT_TRUE(app().exiting());
}

} // namespace
