#include "assets/TesselAssets.h"
#include "engine/display/Glow.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/TouchEvent.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"
#include "kit/SmallArt.h"
#include "state/SharedManager.h"
#include "ui/controls/AnimatedButton.h"
#include "ui/controls/ConnectButton.h"
#include "ui/controls/ExtButton.h"
#include "ui/controls/LabelCountButton.h"
#include "ui/controls/UIControlsFactory.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class Buttons : public kit::EngineTest {
protected:
    static constexpr Point INSIDE{150, 130};
    static constexpr Point OUTSIDE{600, 600};

    /// As a layout builds it: 100 × 60 at (100, 100), a picture with text fields on it.
    static Ref<Sprite> layoutNode(std::initializer_list<const char*> fields = {}) {
        const auto node = make<Sprite>();
        node->setName("BtnPlay");
        node->setPosition(100, 100);
        node->add(make<Quad>(100, 60));
        for (const char* name : fields) {
            const auto field = make<TextField>(60, 40, "laid out", "");
            field->setName(name);
            field->setPosition(20, 10);
            node->add(field);
        }
        stage().add(node);
        return node;
    }

    static std::string textOf(const char* name) { return kit::node<TextField>(name).text(); }
    std::function<void()> note(const char* what) {
        return [this, what] { heard.emplace_back(what); };
    }

    std::vector<std::string> heard;
};

TEST_F(Buttons, AClickIsAReleaseInsideWhereverTheFingerWentBetween) {
    const auto button = UIControlsFactory::createStatesButton(
        layoutNode(), [&](const std::any& data) { heard.push_back(std::any_cast<std::string>(data)); },
        std::string("callback"));
    button->on(UIControlEvent::BUTTON_DOWN, button, note("down"));
    button->on(UIControlEvent::BUTTON_CLICKED, button, note("event"));

    kit::drag(INSIDE, OUTSIDE);
    kit::drag(OUTSIDE, INSIDE);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("down"));

    kit::press(INSIDE);
    step(300);
    EXPECT_DOUBLE_EQ(button->container()->scale(), 0.95);
    kit::moveTo(OUTSIDE);
    EXPECT_FALSE(button->isDown());
    kit::moveTo(INSIDE);
    kit::release();
    step(300);
    EXPECT_THAT(heard, ElementsAre("down", "callback", "event"));
    EXPECT_EQ(button->getParent()->bounds(), (Rect{100, 100, 100, 60}));
}

TEST_F(Buttons, ALockBetweenPressAndReleaseLiftsTheButtonWithoutAClick) {
    const auto dialog = make<Sprite>();
    stage().add(dialog);
    dialog->add(layoutNode());
    const auto button = UIControlsFactory::createStatesButton(dialog->at(0), note("click"));
    kit::press(INSIDE);
    step(300);
    dialog->setTouchable(false);
    kit::release();
    step(300);
    EXPECT_THAT(heard, IsEmpty());
    EXPECT_EQ(button->container()->scale(), 1);
}

TEST_F(Buttons, InactiveIsGreyAndClicksDisabledDoesNot) {
    const auto behind = layoutNode();
    behind->on(TouchEvent::TOUCH, behind, [&](TouchEvent& event) {
        if (event.touch(behind, TouchPhase::Ended))
            heard.emplace_back("behind");
    });
    const auto button = UIControlsFactory::createStatesButton(layoutNode(), note("click"));
    button->setActive(false);
    kit::tap(INSIDE);
    EXPECT_NE(button->getParent()->filter(), nullptr);
    button->setEnabled(false);
    kit::tap(INSIDE);
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("click", "behind"));

    const auto label = make<LabelButton>(layoutNode(), note("label"));
    label->setEnabled(false);
    kit::tap(INSIDE);
    EXPECT_THAT(heard, IsEmpty());
    label->setEnabled(true);
    EXPECT_EQ(label->getParent()->filter(), nullptr);
}

TEST_F(Buttons, LivesByItsNodeSurvivesAMoveAndEndsOffTheStage) {
    const auto node = layoutNode();
    const Weak<Button> button = UIControlsFactory::createStatesButton(node, note("click"));
    const auto elsewhere = make<Sprite>();
    stage().add(elsewhere);
    elsewhere->add(node);
    kit::tap(INSIDE);

    elsewhere->removeFromParent();
    stage().add(node);
    kit::tap(INSIDE);
    EXPECT_THAT(heard, ElementsAre("click"));
    EXPECT_EQ(button, nullptr);
}

TEST_F(Buttons, AControlInsideAnotherSurvivesTheWrappingAndEndsWithIt) {
    const auto outer = layoutNode();
    const auto inner = layoutNode();
    outer->add(inner);
    const auto innerButton = make<LabelButton>(inner);
    UIControlsFactory::createLabelStatesButton(outer);
    EXPECT_EQ(innerButton->getParent(), inner);
    outer->removeFromParent();
    EXPECT_EQ(innerButton->getParent(), nullptr);
}

TEST_F(Buttons, ACallbackMayThrowOrDisposeTheView) {
    const kit::LoggedErrors errors;
    const auto node = layoutNode({"txt"});
    const auto button = UIControlsFactory::createLabelStatesButton(node, [&] {
        node->dispose();
        throw Error("oops");
    });
    button->on(UIControlEvent::BUTTON_CLICKED, button, note("event"));
    kit::tap(INSIDE);
    button->setEnabled(false);
    button->setText("txt", "late");
    EXPECT_THAT(heard, ElementsAre("event"));
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("clickCallback.length = 0,error = oops")));
}

TEST_F(Buttons, RefuseWhatIsNoContainer) {
    EXPECT_THROW(UIControlsFactory::createStatesButton(nullptr), Error);
    EXPECT_THROW(UIControlsFactory::createLabelStatesButton(make<Quad>(1, 1)), Error);
    EXPECT_THROW(make<LabelButton>(nullptr), Error);
}

TEST_F(Buttons, ASkinReplacesTheLayoutsPicture) {
    TesselAssets::instance().getAssets().addTextureAtlas("skins", kit::makeAtlas({"BtnPlay_active", "BtnPlay_normal"}));
    const auto node = layoutNode();
    UIControlsFactory::createStatesButton(node, note("click"));
    kit::tap(INSIDE);
    EXPECT_THAT(heard, IsEmpty());
    kit::tap({115, 105});
    EXPECT_THAT(heard, ElementsAre("click"));
}

TEST_F(Buttons, TextsGoToTheFieldsThatEachKindKnows) {
    const kit::LoggedErrors errors;
    const auto button = UIControlsFactory::createLabelStatesButton(layoutNode({"txt", "tfGrab", "tfCurr"}));
    button->setText("5");
    button->setText("tfNumb", "6");
    button->showTopElement("tfCurr", false);
    EXPECT_THAT((std::vector{textOf("txt"), textOf("tfGrab"), textOf("tfCurr")}), ElementsAre("5", "5", "laid out"));
    EXPECT_FALSE(kit::node("tfCurr").visible());
    EXPECT_THAT(errors.lines, ElementsAre(HasSubstr("not text field [tfNumb]")));
    button->setLabelProp("tfGrab", "7", Value::object({{"alpha", 0.5}, {"unknown", 1}}));
    EXPECT_EQ(std::pair(button->getText("tfGrab"), button->getTopElement("tfGrab")->alpha()),
              std::pair(std::optional<std::string>("7"), 0.5));
    EXPECT_TRUE(!button->getText("tfNumb") && !button->getTopElement("tfNumb"));

    const auto label = make<LabelButton>(layoutNode({"a", "b", "c"}), nullptr, std::vector<std::string>{"gone", "b"});
    label->setText("first");
    label->setText("b", "named");
    label->setText("c", "not named");
    EXPECT_THAT((std::vector{textOf("a"), textOf("b"), textOf("c")}), ElementsAre("laid out", "named", "laid out"));
}

TEST_F(Buttons, TheCounterGetsABackgroundThatFitsIt) {
    const auto node = layoutNode({"tfCount"});
    const auto back = make<Quad>(10, 10);
    back->setName("BackElement");
    back->setX(15);
    node->add(back);
    make<LabelCountButton>(node)->setCount(12);
    EXPECT_EQ(textOf("tfCount"), "12");
    EXPECT_DOUBLE_EQ(back->width(), 70);
}

TEST_F(Buttons, TheConnectBadgeGoesWithTheFirstLogin) {
    SharedManager::init();
    const auto button = make<ConnectButton>(layoutNode({"IconCoin", "tfBonusCoins"}));
    EXPECT_EQ(textOf("tfBonusCoins"), "+10");
    SharedManager::setSetting(SharedManager::KEY_COOKIES, ConnectButton::FR_CN_FB_NAME, false);
    button->updateStateButton();
    EXPECT_FALSE(kit::node("IconCoin").visible() || kit::node("tfBonusCoins").visible());
}

TEST_F(Buttons, TheAnimatedOnePulsesInPairsAndRestsAfterAPress) {
    const auto node = layoutNode();
    make<AnimatedButton>(node);
    // The tenths of a second in which it is at its largest.
    const auto peaks = [&](int tenths) {
        std::vector<int> found;
        for (int tenth = 1; tenth <= tenths; ++tenth)
            if (step(100), node->width() > 109.5)
                found.push_back(tenth);
        return found;
    };
    EXPECT_THAT(peaks(62), ElementsAre(2, 6, 22, 26, 55, 59));
    kit::tap(INSIDE);
    EXPECT_THAT(peaks(24), ElementsAre(22));
}

TEST_F(Buttons, TheSettingsButtonClicksNearItsHitAreaAndIsGreyWhileUnchecked) {
    const auto view = layoutNode({"txt"});
    const auto hit = make<Quad>(200, 120, 0, 0);
    hit->setPosition(50, 70);
    stage().add(hit);
    const auto button = make<ExtButton>();
    button->setView(view)->setTextFieldName("txt")->setHit(hit)->click(note("gone"));
    button->removeClick(button->lastClick())->click(note("first"))->click(note("second"));
    button->on(ExtButton::TRIGGERED, button, note("event"));
    button->setText("EN");
    EXPECT_EQ(textOf("txt"), "EN");

    kit::drag({60, 80}, {299, 80});
    EXPECT_THAT(std::exchange(heard, {}), ElementsAre("event", "first", "second"));
    kit::press(INSIDE);
    EXPECT_NE(view->filter(), nullptr);
    kit::moveTo({301, 80});
    kit::moveTo(INSIDE);
    kit::release();
    EXPECT_EQ(view->filter(), nullptr);

    button->setChecked(false);
    EXPECT_NE(view->filter(), nullptr);
    button->setEnabled(false);
    kit::tap(INSIDE);
    EXPECT_THAT(heard, IsEmpty());
    hit->removeFromParent();
    EXPECT_TRUE(view->disposed());
}

TEST_F(Buttons, TheSettingsButtonPlaysTheOutroOfAStateBeforeItShowsTheNext) {
    const auto view = layoutNode({"up", "down"});
    const auto button = make<ExtButton>();
    button->setChecked(false)->setView(view)->setStateTween(ExtButton::STATE_DOWN, 0.1, {{"alpha", 0.5}}, 0.2);
    const DisplayObject& down = kit::node("down");
    kit::press(INSIDE);
    step(200);
    EXPECT_EQ(down.alpha(), 0.5);
    kit::release();
    step(100);
    EXPECT_TRUE(down.visible());
    step(200);
    EXPECT_EQ(down.alpha(), 1);
    EXPECT_TRUE(!down.visible() && kit::node("up").visible());
}

TEST_F(Buttons, TheSettingsButtonLightsUpUnderTheMouseAndRestsAfterwards) {
    const auto view = layoutNode({"up", "over", "down", "disabled"});
    const auto button = make<ExtButton>();
    button->setChecked(false)->setView(view)->click(note("click"));
    const auto look = [] {
        stepFrames(2);
        std::string shown;
        for (const char* state : {"up", "over", "down", "disabled"})
            shown += kit::node(state).visible() ? state : "";
        return shown + " " + std::string(stage().cursor());
    };
    input().hover(150, 130);
    EXPECT_EQ(look(), "over hand");
    input().down(Input::MOUSE, 150, 130);
    EXPECT_EQ(look(), "down hand");
    input().up(Input::MOUSE);
    EXPECT_EQ(look(), "over hand");
    input().hover(600, 600);
    EXPECT_EQ(look(), "up auto");

    input().hover(150, 130);
    stepFrames(1);
    button->setUseHandCursor(false);
    EXPECT_EQ(look(), "over auto");
    button->setEnabled(false);
    EXPECT_EQ(look(), "disabled auto");
    EXPECT_THAT(heard, ElementsAre("click"));
}

TEST_F(Buttons, AClickThatHidesTheSettingsButtonLeavesNoHandBehind) {
    const auto view = layoutNode();
    const auto button = make<ExtButton>();
    button->setView(view)->click([view] { view->setVisible(false); });
    input().hover(150, 130);
    stepFrames(1);
    EXPECT_EQ(stage().cursor(), "hand");
    input().down(Input::MOUSE, 150, 130);
    input().up(Input::MOUSE);
    stepFrames(1);
    EXPECT_EQ(stage().cursor(), "auto");
}

TEST_F(Buttons, TheSettingsButtonMakesTheLabelThatItsViewLacks) {
    const auto view = layoutNode();
    const auto button = make<ExtButton>();
    button->setView(view)->setLabel("OK", {.fontSize = 20, .fontColor = 0xFF0000});
    const auto& label = dynamic_cast<TextField&>(*view->children().back());
    EXPECT_EQ(button->text(), "OK");
    EXPECT_EQ(std::pair(label.fontSize(), label.color()), std::pair(20.0, Color{0xFF0000}));
    EXPECT_EQ(label.bounds(), (Rect{0, 0, 100, 60}));
    button->setTextBounds({10, 5, 80, 50});
    EXPECT_EQ(label.bounds(), (Rect{10, 5, 80, 50}));
    button->setText("");
    EXPECT_FALSE(label.visible());
}

TEST_F(Buttons, ALabelButtonGlowsWhileItIsToldThatItIsHovered) {
    const auto node = layoutNode({"txt"});
    const auto button = make<LabelButton>(node);
    const auto blur = [&] {
        step(300);
        const Filter* glow = node->at(0)->filter();
        return glow ? dynamic_cast<const Glow&>(*glow).blurX() : -1;
    };
    button->changeStates(BaseButton::HOVER_IN_STATE);
    EXPECT_EQ(blur(), -1);
    button->useGlowEffect = true;
    button->changeStates(BaseButton::HOVER_IN_STATE);
    EXPECT_EQ(blur(), 4);
    button->changeStates(BaseButton::HOVER_OUT_STATE);
    EXPECT_EQ(blur(), 0);
}

} // namespace
} // namespace game
