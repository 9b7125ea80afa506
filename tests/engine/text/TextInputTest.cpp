/*
 * Sends keys, text and taps to an input field and checks its text, caret, height and focus events.
 * The helpers hand input to the engine and then step one frame, in which it takes effect. The
 * fixture records change and focus events in one list, so a test can check their order too.
 */
#include "engine/text/TextInput.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "kit/EngineTest.h"

using namespace eng;
using testing::ElementsAre;

namespace {

class Inputs : public kit::EngineTest {
protected:
    Inputs() {
        for (const char* type : {TextInput::CHANGE, TextInput::FOCUS_IN, TextInput::FOCUS_OUT})
            field->on(type, nullptr, [this](Event& event) { events.push_back(event.type); });
    }

    static void type(std::string text) {
        input().key(Key::None, std::move(text));
        stepFrames(1);
    }

    static void press(std::initializer_list<Key> keys) {
        for (const Key key : keys)
            input().key(key);
        stepFrames(1);
    }

    // Member initialisers run before the constructor's body, so the field exists when the handlers
    // are attached there.
    Ref<TextInput> field = make<TextInput>(300, 100, "", "", 20);
    std::vector<std::string> events;
};

TEST_F(Inputs, EditAtTheCaretInWholeCharactersUpToTheLimit) {
    field->setText("ёж");
    type("unheard");
    stage().focus(field);
    field->setCaret(99);
    field->setMaxChars(5);
    press({Key::Left, Key::Enter, Key::Tab});
    type("魔法だよ");
    // Left moved the caret between the two letters, while Enter and Tab did nothing in a single
    // line. With a limit of 5 only three of the four typed characters fit.
    EXPECT_EQ(field->text(), "ё魔法だж");
    type("x");
    press({Key::Backspace, Key::Home, Key::Backspace, Key::Delete, Key::End, Key::Delete});
    // Only the first Backspace and the first Delete find a character to remove; with the typed
    // text that makes three changes.
    EXPECT_EQ(field->text(), "魔法ж");
    EXPECT_EQ(field->caret(), 3);
    EXPECT_THAT(events, ElementsAre("focusIn", "change", "change", "change"));
}

TEST_F(Inputs, WithSeveralLinesGrowAndMoveTheCaretBetweenThem) {
    stage().focus(field);
    field->setMultiLine(true);
    type("111");
    const double line = field->textHeight();
    press({Key::Enter});
    EXPECT_DOUBLE_EQ(field->textHeight(), 2 * line);
    type("2");
    press({Key::Up});
    type("-");
    press({Key::Down});
    type("+");
    EXPECT_EQ(field->text(), "1-11\n2+");
    field->setSize(10);
    EXPECT_DOUBLE_EQ(field->textHeight(), line);
}

TEST_F(Inputs, TakeAndLoseTheFocusByTouchEvenWhileTheEngineIsStopped) {
    engine().stop();
    field->setText("0000");
    field->setPosition(100, 100);
    input().tap(100 + field->textBounds().width / 2, 110);
    stepFrames(1);
    EXPECT_EQ(field->caret(), 2);

    engine().start();
    // The handler takes the focus back while it is being lost, which gives the second "focusIn".
    const Token keeper = field->on(TextInput::FOCUS_OUT, nullptr, [this] { stage().focus(field); });
    input().tap(900, 900);
    stepFrames(1);
    EXPECT_EQ(stage().focused(), field);
    field->off(keeper);
    input().tap(900, 900);
    stepFrames(1);
    EXPECT_THAT(events, ElementsAre("focusIn", "focusOut", "focusIn", "focusOut"));
}

} // namespace
