/*
 * Puts UI controls on plain sprites, works them with simulated taps, drags and keys, and checks
 * what they report and draw. A helper builds a sprite of named 80 by 80 quads on the stage; the
 * control under test wraps it, so bounds and visibility can be read back from the same node.
 * Gestures use stage coordinates, which is why nodes that are tapped separately stand at different
 * x. Callbacks push into local vectors, whose contents are compared at the end.
 */
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/input/Input.h"
#include "engine/input/KeyEvent.h"
#include "engine/text/TextInput.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"
#include "ui/controls/CheckBox.h"
#include "ui/controls/InputText.h"
#include "ui/controls/PageSwitcher.h"
#include "ui/controls/ProgressBar.h"
#include "ui/controls/ToggleButton.h"
#include "ui/controls/ToggleSwitcher.h"

namespace game {
namespace {

using testing::ElementsAre;

class Controls : public kit::EngineTest {
protected:
    // The node lies at (x, 0), so with the default child a tap at (x + 40, 40) hits its middle. An
    // empty list gives a bare sprite without size.
    static Ref<Sprite> place(double x, std::initializer_list<const char*> children = {"picture"}) {
        const auto node = make<Sprite>();
        node->setX(x);
        for (const char* name : children) {
            node->add(make<Quad>(80, 80));
            node->children().back()->setName(name);
        }
        stage().add(node);
        return node;
    }

    static Ref<Texture> square(double side = 80) { return makeTexture(side, side, 0xFF000000); }
};

TEST_F(Controls, AControlIsPlacedAndSizedByWhatItWasToldLast) {
    const auto node = place(10);
    const auto control = make<BaseControl>(node);
    control->move(30, 40);
    // The empty width leaves that side at 80; only the height changes.
    control->setSize({}, 40);
    EXPECT_EQ(node->bounds(), (Rect{30, 40, 80, 40}));
    EXPECT_EQ(control->getScale(), 1) << "its two scales differ";
    control->setScale(0.51);
    EXPECT_EQ(control->getScale(), 0.51);
    // 80 * 0.51 is 40.8, yet both sides are expected as 40, without the fraction.
    EXPECT_EQ(std::pair(control->viewWidth(), control->height()), std::pair(40, 40.0));
    control->setSize();
    control->move(control->originX(), control->originY());
    EXPECT_EQ(node->bounds(), (Rect{10, 0, 80, 80}));
}

TEST_F(Controls, AnAttractiveOneHasItsCopyAboveItUntilItEnds) {
    const auto node = place(10);
    const auto control = make<BaseControl>(node);
    control->setAttractive(true);
    // Weak, so that the test itself does not keep the old copy alive when invalidateView replaces
    // it.
    const Weak<DisplayObject> first = stage().at(1);
    control->setVisible(false);
    EXPECT_FALSE(first->visible());
    control->setVisible(true);
    node->setX(200);
    control->invalidateView();
    EXPECT_EQ(stage().count(), 2);
    EXPECT_TRUE(!first || first->disposed());
    node->removeFromParent();
    EXPECT_EQ(stage().count(), 0);
}

TEST_F(Controls, ACheckBoxFlipsWhereverTheFingerIsLifted) {
    const auto box = make<CheckBox>(place(0), nullptr);
    std::vector<bool> told;
    box->on(UIControlEvent::BUTTON_CLICKED, box, [&] { told.push_back(box->isSelected()); });
    // Pressed inside and lifted far outside, this still flips the box to true. The tap at (60, 60)
    // reports nothing, although the picture reaches to 80. With the toggle off, the last tap
    // reports a click but leaves the selection true.
    kit::drag({49, 49}, {500, 500});
    kit::tap({60, 60});
    box->setToggle(false);
    kit::tap({10, 10});
    EXPECT_THAT(told, ElementsAre(true, true));
}

TEST_F(Controls, OneTabAtATimeIsSelected) {
    const auto group = make<ToggleSwitcher>();
    std::vector<Ref<StatesButton>> tabs;
    for (int tab = 0; tab < 3; ++tab)
        group->addToggleButton(tabs.emplace_back(make<StatesButton>(place(100 * tab), square(), nullptr, square())),
                               10 * tab);
    std::vector<std::string> told;
    for (const char* type : {ToggleSwitcher::TOGGLE_CHANGE, ToggleSwitcher::TOGGLE_SELECTED})
        group->on(type, group,
                  [&](Event& event) { told.push_back(event.type + std::to_string(*event.dataAs<int>())); });

    // A tab set from code is reported as TOGGLE_CHANGE; index 3 is past the last tab and is
    // ignored. Both taps on the second tab are reported as TOGGLE_SELECTED with the number given
    // when it was added, 10, although the second tap changes nothing.
    group->setSelectedIndex(0);
    group->setSelectedIndex(3);
    kit::tap({140, 40});
    kit::tap({140, 40});
    EXPECT_THAT(told, ElementsAre("ToggleSwitcher.toggleChange0", "ToggleSwitcher.toggleSelected10",
                                  "ToggleSwitcher.toggleSelected10"));
    EXPECT_THAT((std::vector{tabs[0]->isSelected(), tabs[1]->isSelected(), tabs[2]->isSelected()}),
                ElementsAre(false, true, false));
    group->destroy();
    kit::tap({240, 40});
    EXPECT_EQ(group->selectedIndex(), 1);
}

TEST_F(Controls, AStatesButtonThatIsNoToggleShowsWhatTheFingerDoes) {
    const auto node = place(0);
    const auto button = make<StatesButton>(node, square(10), square(20), square(30));
    // The three pictures differ in width, so the width of what is visible tells which state is
    // drawn.
    const auto shownWidth = [&] {
        double width = 0;
        for (const DisplayObject* picture : node->at(0)->asSprite()->children())
            width += picture->visible() ? picture->width() : 0;
        return width;
    };
    // Turning the toggle off drops the selected look but keeps the flag, and after that
    // setSelected changes nothing.
    button->setSelected(true);
    button->setToggle(false);
    EXPECT_EQ(shownWidth(), 10);
    button->setSelected(false);
    EXPECT_TRUE(button->isSelected());
    input().hover(5, 5);
    stepFrames(1);
    EXPECT_EQ(shownWidth(), 20);
    kit::press({5, 5});
    EXPECT_EQ(shownWidth(), 30);
    kit::release();
    EXPECT_EQ(shownWidth(), 10);
}

TEST_F(Controls, AToggleButtonLeavesItsSelectionToItsOwner) {
    int clicks = 0;
    // The callback counts and does not call setSelected, so a tap alone never swaps the two
    // pictures. The third tap meets a disabled button and is not counted.
    const auto toggle = make<ToggleButton>(place(0, {"off", "on"}), "off", "on", [&] { ++clicks; });
    kit::tap({40, 40});
    EXPECT_FALSE(kit::node("on").visible());
    toggle->setSelected(true);
    kit::tap({40, 40});
    EXPECT_FALSE(kit::node("off").visible());
    toggle->setEnabled(false);
    kit::tap({40, 40});
    EXPECT_EQ(clicks, 2);
    EXPECT_TRUE(toggle->touch()) << "or the touch would reach what lies behind";
}

TEST_F(Controls, ThePageSwitcherStopsAtBothEnds) {
    const auto holder = place(0, {});
    const auto dots = place(0, {});
    dots->setName("ShopPages1");
    holder->add(dots);
    std::vector<int> pages;
    const auto switcher = make<PageSwitcher>(holder, 3, [&](int page) { pages.push_back(page); });
    switcher->init(place(200), place(400), square(10), square(20));
    // From page 1, back does nothing, forward gives 2 and 3, forward on the last page does
    // nothing, and back gives 2.
    for (const double x : {240, 440, 440, 440, 240})
        kit::tap({x, 40});
    EXPECT_THAT(pages, ElementsAre(2, 3, 2));
    EXPECT_EQ(dots->at(1)->bounds(), (Rect{21, 0, 20, 20}));
    switcher->destroy();
    kit::tap({440, 40});
    EXPECT_EQ(dots->count(), 0);
    EXPECT_EQ(pages.size(), 3u);
}

TEST_F(Controls, TheBarShowsItsShareOfTheFill) {
    const auto bar = make<ProgressBar>(place(0, {"BgProgress", "Progress"}));
    const auto shown = [&](double progress) {
        bar->setProgress(progress);
        step(250);
        return kit::node("Progress").parent()->width();
    };
    EXPECT_EQ(shown(5), 0);
    bar->setMinMax(0, 1);
    // Braced lists are evaluated left to right, so 0.25 is set last, and giving the same range
    // again below keeps it. Of 80 pixels 0.5 shows 40, while 1.5 and -1 are held at the ends.
    EXPECT_THAT((std::vector{shown(0.5), shown(1.5), shown(-1), shown(0.25)}), ElementsAre(40, 80, 0, 20));
    bar->setMinMax(0, 1);
    EXPECT_EQ(bar->progress(), 0.25);
}

TEST_F(Controls, TypingReplacesThePlaceholderAndKeepsTheKeysUntilTheInputEnds) {
    const auto dialog = place(100, {});
    const auto field = make<TextField>(300, 60, "{tag}", "");
    const auto second = make<TextField>(300, 60, "", "");
    dialog->add(field);
    dialog->add(second);
    std::vector<std::string> typed;
    InputText::initNativeGlintTextInput(field, [&](const std::string& text) { typed.push_back(text); }, "tag", {});
    EXPECT_EQ(InputText::getInput(), std::nullopt);

    input().key(Key::None, "я");
    kit::tap({900, 900});
    input().key(Key::None, "b");
    stepFrames(1);
    EXPECT_THAT(typed, ElementsAre("я", "яb"));

    // Starting a second input ends the first, which writes its text back to its field, so the
    // overlay holds one at a time.
    InputText::initNativeGlintTextInput(second, {}, "tag", {});
    EXPECT_EQ(field->text(), "яb");
    EXPECT_FALSE(field->visible());
    EXPECT_EQ(stage().overlay()->count(), 1);
    dialog->dispose();
    EXPECT_EQ(stage().overlay()->count(), 0);
}

TEST_F(Controls, ALongTextShrinksToItsHeightAndRussianIsRefusedElsewhere) {
    const auto field = make<TextField>(200, 40, "Tell us", "", 30);
    place(0, {})->add(field);
    // "Tell us" is no placeholder for this tag, so it stays and the keys are appended to it.
    InputText::initNativeGlintTextInput(field, {}, "tag", {.multiLine = true, .fitHeight = 60, .fixedHeight = true});
    const auto& typing = dynamic_cast<TextInput&>(*stage().overlay()->at(0));
    EXPECT_EQ(typing.size(), 30);
    for (int word = 0; word < 20; ++word)
        input().key(Key::None, "potion ");
    kit::tap({900, 900});
    EXPECT_LT(typing.size(), 30);
    // The size shrinks until the text fits into 60, but stops at 8 even if it does not.
    EXPECT_TRUE(typing.textHeight() <= 60 || typing.size() == 8);
    EXPECT_THAT(InputText::getInput().value(), testing::StartsWith("Tell uspotion potion"));

    EXPECT_FALSE(InputText::skipRu("зелье", "ru") || InputText::skipRu("potion", "en"));
    // One Russian word in a mixed text is enough for a refusal, which leaves the input empty.
    EXPECT_TRUE(InputText::skipRu("a ёлка", "en"));
    EXPECT_EQ(InputText::getInput(), "");
}

} // namespace
} // namespace game
