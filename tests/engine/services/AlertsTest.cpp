/*
 * Checks that alerts queue up, can be withdrawn, and keep touches and keys from the stage until
 * the last of them has gone, even while the engine is stopped.
 */
#include "engine/services/Alerts.h"

#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "kit/EngineTest.h"

using namespace eng;

using AlertsTest = kit::EngineTest;

TEST_F(AlertsTest, GoWhenTheyAreNoLongerTrue) {
    const auto wrong = [] { ADD_FAILURE() << "nobody pressed it"; };
    const int first = alert("First", "", "OK", wrong), second = alert("Second", "", "OK", wrong);
    alert("Third", "", "OK");
    alerts().withdraw(second);
    // The first alert is on show and the second was still waiting; withdrawing an id again has no
    // effect.
    alerts().withdraw(first);
    alerts().withdraw(first);
    EXPECT_EQ(alerts().shown()->title, "Third");
    input().key(Key::Enter);
    stepFrames(1);
    EXPECT_FALSE(alerts().shown());
}

TEST_F(AlertsTest, WaitInOrderAndTakeAllTouchesAndKeys) {
    std::string heard;
    for (const std::string_view type : {std::string_view(TouchEvent::TOUCH), KeyEvent::KEY_DOWN})
        stage().on(type, nullptr, [&] { heard += "game;"; });
    alert("First", "No room on the disk", "OK", [&] {
        heard += "first;";
        alert("Last", "", "OK", [&] { heard += "last;"; });
    });
    // Its owner is a temporary that dies at once, so the alert is shown in its turn but its
    // callback must not run.
    alert(
        "Orphan", "", "OK", [&] { heard += "orphan;"; }, make<Object>());
    input().tap(5, 5);
    input().key(Key::Back);
    step(5000);
    EXPECT_FALSE(app().exiting());
    EXPECT_EQ(alerts().shown()->title, "First");

    engine().stop();
    input().tap(stage().width() / 2, stage().height() / 2 + 110);
    stepFrames(1);
    ASSERT_EQ(alerts().shown()->title, "Orphan");
    alerts().press();
    input().keyDown(Key::Enter);
    stepFrames(1);
    EXPECT_FALSE(alerts().shown());
    EXPECT_EQ(stage().overlay()->count(), 0);

    engine().start();
    input().key(Key::Space);
    stepFrames(1);
    // The taps and keys given while an alert was up are missing here; only Space, pressed after
    // the last had gone, reached the stage.
    EXPECT_EQ(heard, "first;last;game;");
}
