#include "engine/display/Button.h"
#include "engine/display/Glow.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "kit/EngineTest.h"
#include "kit/Gestures.h"

using namespace eng;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Tree : public kit::EngineTest {
protected:
    /// A sprite whose stage events go to `heard`, as "+name" and "-name".
    Ref<Sprite> node(const std::string& name, Sprite* parent = nullptr) {
        const auto sprite = make<Sprite>();
        sprite->setName(name);
        sprite->on(Sprite::ADDED_TO_STAGE, nullptr, [this, name] { heard.push_back("+" + name); });
        sprite->on(Sprite::REMOVED_FROM_STAGE, nullptr, [this, name] { heard.push_back("-" + name); });
        if (parent)
            parent->add(sprite);
        return sprite;
    }

    std::vector<std::string> takeHeard() { return std::exchange(heard, {}); }

    static std::string order(const Sprite& sprite) {
        std::string names;
        for (const DisplayObject* child : sprite.children())
            names += child->name();
        return names;
    }

    std::vector<std::string> heard;
};

TEST_F(Tree, KeepsChildrenInOrderWhateverTheIndex) {
    const auto parent = node("p");
    const auto a = node("a", parent), b = node("b", parent), c = node("c", parent);
    parent->add(a);
    EXPECT_EQ(order(*parent), "bca");
    parent->addAt(b, 1);
    EXPECT_EQ(order(*parent), "cba") << "the index counts after the removal";
    parent->addAt(node("d"), -5);
    parent->addAt(node("e"), 99);
    parent->setIndex(a, 0);
    EXPECT_EQ(order(*parent), "adcbe");

    c->add(parent);
    parent->add(parent);
    c->remove(a);
    EXPECT_EQ(parent->parent(), nullptr);
    EXPECT_EQ(order(*parent), "adcbe");

    c->add(b);
    parent->removeRange(0, 1);
    EXPECT_EQ(order(*parent), "ce");
    EXPECT_TRUE(parent->contains(b));
    EXPECT_EQ(parent->find("b"), nullptr);
    EXPECT_EQ(parent->indexOf(b), -1);
    EXPECT_THAT(takeLog(), IsEmpty());
    EXPECT_EQ(parent->at(2), nullptr);
    EXPECT_EQ(takeLog().size(), 1u);
}

TEST_F(Tree, MovingOnTheStageRaisesNothingAndLeavingTellsParentsFirst) {
    const auto left = node("left", &stage()), right = node("right", &stage());
    const auto top = node("top");
    node("leaf", node("first", top));
    node("second", top);
    takeHeard();
    left->add(top);
    EXPECT_THAT(takeHeard(), ElementsAre("+top", "+first", "+leaf", "+second"));

    right->add(top);
    stage().overlay()->add(top);
    EXPECT_THAT(takeHeard(), IsEmpty());

    top->on(Sprite::REMOVED_FROM_STAGE, top, [&] { EXPECT_FALSE(top->parent() || top->at(1)->onStage()); });
    top->removeFromParent();
    EXPECT_THAT(takeHeard(), ElementsAre("-top", "-first", "-leaf", "-second"));
}

TEST_F(Tree, StageEventsAlternateWhenHandlersChangeTheTree) {
    const auto top = node("top");
    const auto dropped = node("dropped", top), suicidal = node("suicidal", top);
    node("unborn", suicidal);
    top->on(Sprite::ADDED_TO_STAGE, top, [&] {
        top->remove(dropped);
        node("late", top);
    });
    suicidal->on(Sprite::ADDED_TO_STAGE, suicidal, [&] { suicidal->dispose(); });
    stage().add(top);
    EXPECT_THAT(takeHeard(), ElementsAre("+top", "+late", "+suicidal", "-suicidal"));
    EXPECT_EQ(order(*top), "late");
}

TEST_F(Tree, DisposingEmptiesAnObjectThatCanBeShownAgain) {
    struct Cached : Sprite {
        void dispose() override {}
    };
    const auto dialog = node("dialog", &stage());
    const auto part = node("part", dialog);
    const auto cached = make<Cached>();
    const auto glow = make<Glow>();
    dialog->add(cached);
    dialog->setFilter(glow);
    takeHeard();

    dialog->on(Sprite::REMOVED_FROM_STAGE, dialog, [&] { dialog->dispose(); });
    dialog->dispose();
    EXPECT_EQ(heard.at(0), "-dialog");
    EXPECT_TRUE(dialog->disposed() && part->disposed());
    EXPECT_FALSE(cached->disposed() || cached->parent() || glow->disposed() || dialog->filter() || dialog->count());

    takeHeard();
    stage().add(dialog);
    EXPECT_FALSE(dialog->disposed());
    EXPECT_THAT(takeHeard(), IsEmpty()) << "its listeners are gone";
}

TEST_F(Tree, ARemovedObjectLivesToTheEndOfTheTurn) {
    const Weak<Sprite> weak = node("a", &stage());
    stage().removeAll();
    EXPECT_TRUE(weak);
    stepFrames(1);
    EXPECT_FALSE(weak);
}

TEST_F(Tree, OverridesSeeEveryChildComeAndGo) {
    struct Counting : Sprite {
        void addAt(Ref<DisplayObject> child, int index) override { ++changes, Sprite::addAt(child, index); }
        void removeAt(int index, bool dispose) override { ++changes, Sprite::removeAt(index, dispose); }
        int changes = 0;
    };
    const auto parent = make<Counting>();
    const auto a = node("a", parent), b = node("b", parent), c = node("c", parent);
    stage().add(a);
    b->dispose();
    parent->removeAll();
    EXPECT_EQ(parent->changes, 6);
}

TEST_F(Tree, FramesReachTheStageFirstThenWhoIsOnItInTheOrderOfListening) {
    const auto a = node("a", &stage()), b = node("b", &stage()), away = node("away");
    const auto listen = [this](Sprite* sprite, const std::string& name) {
        return sprite->on(Sprite::FRAME, nullptr, [this, name](Event& event) {
            EXPECT_DOUBLE_EQ(*event.dataAs<double>(), 1.0 / 60);
            heard.push_back(name);
        });
    };
    b->setVisible(false);
    listen(b, "b");
    listen(away, "away");
    const Token first = listen(a, "a");
    listen(&stage(), "stage");
    const Token once = b->on(Sprite::FRAME, b, [&] { listen(a, "late"), b->off(once); });
    takeHeard();
    stepFrames(1);
    EXPECT_THAT(takeHeard(), ElementsAre("stage", "b", "a"));

    a->off(first);
    stepFrames(1);
    EXPECT_THAT(takeHeard(), ElementsAre("stage", "b", "late"));
}

TEST_F(Tree, TheFocusCanBeTakenBackInFocusOut) {
    const auto field = node("field", &stage()), other = node("other", &stage());
    stage().focus(field);
    const Token keep = field->on(Stage::FOCUS_OUT, field, [&] { stage().focus(field); });
    stage().focus(other);
    EXPECT_EQ(stage().focused(), field);
    field->off(keep);
    stage().focus(nullptr);
    EXPECT_EQ(stage().focused(), nullptr);
}

TEST_F(Tree, AButtonIsTriggeredOnlyByATouchThatBeginsAndEndsOnIt) {
    const auto up = makeTexture(100, 100, 0), down = makeTexture(100, 100, 0);
    const auto button = make<Button>(up, down);
    stage().add(button);
    int triggered = 0;
    stage().on(Button::TRIGGERED, button, [&] { ++triggered; });

    kit::press({50, 50});
    EXPECT_EQ(button->image()->texture(), down);
    kit::moveTo({150, 50});
    EXPECT_EQ(button->image()->texture(), up);
    kit::release();
    kit::drag({150, 50}, {50, 50});
    EXPECT_EQ(triggered, 0);

    kit::press({50, 50});
    button->setTouchable(false);
    kit::release();
    EXPECT_FALSE(button->pressed()) << "a lost touch lets go";
    button->setTouchable(true);
    button->setEnabled(false);
    kit::tap(button);
    EXPECT_EQ(triggered, 0);

    button->setEnabled(true);
    kit::press({50, 50});
    kit::moveTo({150, 50});
    kit::moveTo({60, 50});
    kit::release();
    EXPECT_EQ(triggered, 1);
    EXPECT_EQ(button->image()->texture(), up);
}

} // namespace
