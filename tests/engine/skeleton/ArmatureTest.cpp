/*
 * Builds skeletons from two inline documents, plays their movements and checks bone positions,
 * event times, log lines and drawn pixels. The fixture registers one atlas and both documents; its
 * `start` builds an armature, notes when it reports START and COMPLETE, and puts it on the
 * skeletal clock. A test then picks a movement and either steps the engine by milliseconds or
 * advances the skeletal clock directly by seconds. The pixel tests run the same setup over a base
 * whose stage can be captured.
 */
#include "Bell.h"
#include "engine/display/Quad.h"
#include "engine/display/Stage.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "kit/EngineTest.h"

using namespace eng;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr Color WHOLE = 0xFF0000;
constexpr Color CRACKED = 0x00FF00;

/// Two armatures at 10 frames a second that share the bone "arm", at different places in their lists.
constexpr const char* PAIR = R"({"frameRate": 10, "armatures": [
  {"name": "Lender", "bones": [{"name": "tail"}, {"name": "arm", "y": 7}], "movements": [
    {"name": "Reach", "frames": 10, "bones": {"tail": [{"f": 0, "x": 999}], "arm": [
      {"f": 2, "x": 10}, {"f": 4, "sx": 3}, {"f": 6, "x": 50, "ease": "hold"}, {"f": 8, "x": 0}]}},
    {"name": "Far", "frames": 10, "fadeInTime": 0.4, "bones": {"arm": [{"f": 0, "x": 100}, {"f": 10, "x": 200}]}}]},
  {"name": "Stack", "bones": [{"name": "arm", "x": 100, "y": 100}, {"name": "aside", "x": 500, "y": 500}], "slots": [
    {"name": "back", "bone": "arm", "pictures": [{"texture": "bell_whole"}]},
    {"name": "middle", "bone": "arm", "a": 0.5},
    {"name": "front", "bone": "arm", "pictures": [{"texture": "bell_cracked", "sx": 0.2, "sy": 0.2}]},
    {"name": "last", "bone": "arm"},
    {"name": "hidden", "bone": "aside", "pictures": [{"texture": "bell_whole"}], "picture": -1}]}]})";

MATCHER_P2(IsAt, x, y, "") {
    *result_listener << "at " << arg.x << ", " << arg.y;
    return std::abs(arg.x - x) < 0.01 && std::abs(arg.y - y) < 0.01;
}

template <class Base>
class WithSkeletons : public Base {
protected:
    template <class... Args>
    explicit WithSkeletons(Args... args) : Base(args...) {
        Bitmap image(128, 70, 0xFF000000 | WHOLE);
        // The colour changes at x = 62, in the gap between the two regions, which end at 60 and
        // begin at 64, so neither picture has the other's colour at its edge.
        image.fillRect({62, 0, 66, 70}, 0xFF000000 | CRACKED);
        skeletons().addAtlas("art", make<Atlas>(make<Texture>(image), BELL_ATLAS));
        skeletons().addData("bell", parseSkeleton(parseJson(BELL)));
        skeletons().addData("pair", parseSkeleton(parseJson(PAIR)));
    }

    // An empty `name` gives the document's first armature, "Lender" for "pair"; `source` names the
    // armature that lends its movements. The clock holds a reference too, so a caller may drop the
    // result and the armature plays on.
    Ref<Armature> start(const char* data, const char* name = "", const char* source = "") {
        const Ref<Armature> armature = skeletons().build(name, source, data, "art");
        armature->on(Armature::START, nullptr, [this] { starts.push_back(nowMs()); });
        armature->on(Armature::COMPLETE, nullptr, [this] { ends.push_back(nowMs()); });
        skeletalClock().add(armature);
        return armature;
    }

    std::vector<int64_t> starts;
    std::vector<int64_t> ends;
};

using Armatures = WithSkeletons<kit::EngineTest>;

TEST_F(Armatures, TheBellSwingsAndReportsEveryPass) {
    const auto bell = start("bell");
    // `start` has added the bell already; a second entry must not advance it twice a frame, which
    // would end the first pass at 1000.
    skeletalClock().add(bell);
    bell->play();
    EXPECT_EQ(bell->movement(), "Idle");
    step(500);
    // At 500 ms the swing is at frame 15, halfway from -10 to 10 degrees, so "Text" lies at (6,
    // -40 + 20). A negative step must leave it there.
    skeletalClock().advance(-1);
    EXPECT_THAT(bell->bone("Text")->position(), IsAt(6, -20));
    step(500);
    // Frame 30 turns the body by 10 degrees around (0, -40): x = 6 cos 10 - 20 sin 10 and y = -40
    // + 6 sin 10 + 20 cos 10.
    EXPECT_THAT(bell->bone("Text")->position(), IsAt(2.44, -19.26));
    step(3000);
    EXPECT_THAT(ends, ElementsAre(2000, 4000));
    EXPECT_THAT(starts, ElementsAre(0, 2000, 4000));
}

TEST_F(Armatures, TheBellCracksOnceAndStaysCracked) {
    const auto bell = start("bell");
    bell->playMovement("Crack");
    EXPECT_EQ(bell->display()->bounds(), (Rect{-30, -44, 60, 70}));
    step(1000);
    EXPECT_THAT(ends, ElementsAre(500));
    EXPECT_FALSE(bell->playing());
    EXPECT_EQ(bell->display()->bounds(), (Rect{-30, -44, 50, 70}));

    // The finished movement starts over at 1000 and runs 200 ms. After the stop it goes on from
    // there, so the 300 ms that are left run from 2200 to 2500.
    bell->play();
    step(200);
    bell->stop();
    step(1000);
    bell->play();
    step(1000);
    EXPECT_THAT(ends, ElementsAre(500, 2500));
}

TEST_F(Armatures, AnUnknownMovementLeavesThePoseAndCompletes) {
    const auto bell = start("bell");
    bell->play();
    step(1000);
    bell->playMovement("Nothing");
    // The end is reported in a later frame, not from inside playMovement.
    EXPECT_TRUE(ends.empty());
    stepFrames(3);
    EXPECT_EQ(ends.size(), 1u);
    EXPECT_THAT(bell->bone("Text")->position(), IsAt(2.44, -19.26));
    EXPECT_THAT(takeLog(), ElementsAre(HasSubstr("Nothing")));
}

TEST_F(Armatures, EachPropertyRunsThroughTheKeyFramesThatNameIt) {
    // The key at frame 4 names only the scale, so x runs straight from 10 at frame 2 to 50 at
    // frame 6 and is 30 at 0.4 s. Before its first key a property already has that key's value,
    // and "hold" keeps 50 until frame 8. Without interpolation x stays at the last key that names
    // it.
    const struct {
        double seconds, x, heldX;
    } moments[] = {{0.1, 10, 10}, {0.4, 30, 10}, {0.6, 50, 50}, {0.79, 50, 50}, {0.8, 0, 0}, {5, 0, 0}};
    const auto lender = start("pair");
    for (const auto& moment : moments) {
        for (const bool interpolate : {true, false}) {
            lender->setInterpolate(interpolate);
            lender->playMovement("Reach");
            skeletalClock().advance(moment.seconds);
            EXPECT_THAT(lender->bone("arm")->position(), IsAt(interpolate ? moment.x : moment.heldX, 7));
        }
    }
}

TEST_F(Armatures, AMovementFadesInFromTheLastPoseWithoutBeingDelayed) {
    const auto lender = start("pair");
    Bone* arm = lender->bone("arm");
    lender->playMovement("Far");
    EXPECT_THAT(arm->position(), IsAt(100, 7)) << "the first movement has nothing to fade from";
    lender->playMovement("Reach");
    // Reach puts the arm at 10, the pose from which this second Far fades. After 0.2 s, half of
    // the fade, Far itself has come to 120, and the mix is (10 + 120) / 2 = 65.
    lender->playMovement("Far");
    EXPECT_THAT(arm->position(), IsAt(10, 7));
    step(200);
    EXPECT_THAT(arm->position(), IsAt(65, 7));
    step(800);
    EXPECT_THAT(arm->position(), IsAt(200, 7));
    // The fade runs within the movement's 1000 ms, and the movements cut short report no end.
    EXPECT_THAT(ends, ElementsAre(1000));
}

TEST_F(Armatures, MovementsAreLentByTheNamesOfBones) {
    EXPECT_FALSE(start("pair", "Stack", "Nobody")->hasMovement("Reach"));
    const auto stack = start("pair", "Stack", "Lender");
    stack->playMovement("Reach");
    step(400);
    // "Lender" lists "tail" first and "Stack" lists "arm" first, so matching by index would send
    // the arm to 999. A key replaces the bone's own x of 100, while y, which no key names, keeps
    // its value.
    EXPECT_THAT(stack->bone("arm")->position(), IsAt(30, 100));
    EXPECT_THAT(stack->bone("aside")->position(), IsAt(500, 500));
    EXPECT_EQ(stack->bone("tail"), nullptr);
}

TEST_F(Armatures, ALongStepReportsEachPassUntilTheHandlerDoesSomethingElse) {
    start("pair")->playMovement("Reach", 3);
    skeletalClock().advance(10);
    EXPECT_EQ(ends.size(), 3u);

    ends.clear();
    Armature* restarted = start("pair");
    restarted->on(Armature::COMPLETE, nullptr, [&] { restarted->playMovement("Reach"); });
    restarted->playMovement("Reach", Armature::ENDLESS);
    Ref<Armature> successor;
    Armature* replaced = start("pair");
    // Both handlers change what plays while the clock is still advancing the armature. Left alone,
    // an endless Reach would report ten passes in 10.5 s; here each armature reports one.
    replaced->on(Armature::COMPLETE, nullptr, [&] {
        replaced->dispose();
        successor = start("pair");
        successor->play();
    });
    replaced->playMovement("Reach", Armature::ENDLESS);
    skeletalClock().advance(10.5);
    EXPECT_EQ(ends.size(), 2u);
    // Both stand at the start of Reach: the rest of the long step reaches neither a restarted
    // movement nor an armature added during the step.
    EXPECT_THAT(restarted->bone("arm")->position(), IsAt(10, 7));
    EXPECT_THAT(successor->bone("arm")->position(), IsAt(10, 7));
    EXPECT_EQ(skeletalClock().count(), 3u);
}

TEST_F(Armatures, PlayOnWhenTheirDataIsRemovedAndStandStillOffTheClock) {
    const auto bell = start("bell");
    bell->play();
    EXPECT_FALSE(skeletons().build("Gong", "", "bell", "art"));
    // Tried while the data is still registered, so only the unknown atlas can make this build
    // fail.
    EXPECT_FALSE(skeletons().build("", "", "bell", "other art"));
    skeletons().removeData("bell");
    EXPECT_FALSE(skeletons().build("", "", "bell", "art"));
    skeletons().removeAtlas("art");
    step(2500);
    EXPECT_THAT(ends, ElementsAre(2000));

    skeletalClock().remove(bell);
    step(700);
    EXPECT_THAT(bell->bone("Text")->position(), IsAt(6, -20));
    EXPECT_DOUBLE_EQ(bell->display()->width(), 60);
}

TEST_F(Armatures, AnObjectOfTheGameRidesOnItsBone) {
    const auto bell = start("bell");
    const auto counter = make<Quad>(10, 10);
    counter->setPosition(70, 70);
    counter->setScale(3);
    counter->setPivot(5, 5);
    // Empty because the slot had no display to hand back. The counter's position and scale are
    // reset but its pivot is kept, so its point (5, 5) lies on the bone.
    EXPECT_FALSE(bell->bone("Text")->setDisplay(counter));
    bell->play();
    step(1000);
    EXPECT_THAT(counter->toGlobal({5, 5}), IsAt(2.44, -19.26));
    EXPECT_NEAR(bell->slot("Text")->holder()->rotation(), PI / 18, 1e-6);
    EXPECT_EQ(counter->scale(), 1);

    // An object hangs on one bone at a time, so "Text" loses it; the picture it displaces comes
    // back detached but still usable.
    const Ref<DisplayObject> picture = bell->bone("body")->setDisplay(counter);
    ASSERT_TRUE(picture);
    EXPECT_FALSE(picture->disposed() || picture->parent());
    EXPECT_EQ(bell->bone("Text")->display(), nullptr);
    // The movement's picture keys don't displace the game's object, but its alpha keys still work
    // on the holder.
    bell->playMovement("Crack");
    step(1000);
    EXPECT_EQ(bell->bone("body")->display(), counter);
    EXPECT_EQ(bell->bone("body")->holder()->alpha(), 0.5);
    EXPECT_EQ(bell->bone("body")->setDisplay(nullptr), counter);
    EXPECT_EQ(bell->bone("body")->holder()->count(), 0);
}

TEST_F(Armatures, MalformedDocumentsAreRefusedAndUnknownNamesSkipped) {
    // Each document has a single fault. A parent must be listed before its child, and a number
    // like 1e300 is refused although it is valid JSON.
    for (
        const char* armatures : {
            R"({})",
            R"([{"bones": []}])",
            R"([{"name": "A"}, {"name": "A"}])",
            R"([{"name": "A", "bones": [{"name": "child", "parent": "p"}, {"name": "p"}]}])",
            R"([{"name": "A", "bones": [{"name": "self", "parent": "self"}]}])",
            R"([{"name": "A", "bones": [{"name": "b", "x": 1e300}]}])",
            R"([{"name": "A", "slots": [{"name": "s", "bone": "none"}]}])",
            R"([{"name": "A", "bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b", "pictures": [{}]}]}])",
            R"([{"name": "A", "bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b", "color": "#12345G"}]}])",
            R"([{"name": "A", "movements": [{"name": "m"}]}])",
            R"([{"name": "A", "bones": [{"name": "b"}], "movements": [{"name": "m", "frames": 1, "bones": {"b": [{}]}}]}])",
        })
        EXPECT_THROW(parseSkeleton(Value::object({{"armatures", parseJson(armatures)}})), FormatError) << armatures;

    // The second argument, 10, replaces the document's frame rate, and a movement of 0 frames
    // lasts as long as one frame, so it ends after 100 ms.
    skeletons().addData("odd", parseSkeleton(parseJson(R"({"frameRate": 1, "armatures": [{"name": "A",
        "bones": [{"name": "b"}], "slots": [{"name": "s", "bone": "b", "pictures": [{"texture": "lost"}]}],
        "movements": [{"name": "m", "frames": 0, "bones": {"ghost": [{"f": 0, "x": 1}]}}]}]})"),
                                             10));
    const auto odd = start("odd");
    odd->play();
    step(500);
    EXPECT_THAT(ends, ElementsAre(100));
    EXPECT_EQ(odd->display()->bounds(), Rect());
    EXPECT_THAT(takeLog(), ElementsAre(HasSubstr("ghost"), HasSubstr("lost")));
}

class ShownArmatures : public WithSkeletons<kit::PictureTest> {
protected:
    ShownArmatures() : WithSkeletons(200, 200) {}
    static Color colorAt(int x, int y) { return stage().capture().pixel(x, y) & WHITE; }
};

TEST_F(ShownArmatures, AHolderLiesAtThePlaceOfItsSlot) {
    const auto stack = start("pair", "Stack");
    stage().add(stack->display());
    EXPECT_EQ(colorAt(100, 100), CRACKED);
    EXPECT_EQ(colorAt(115, 115), WHOLE);

    // Pictures are centred on the bone here: the whole bell covers x from 70 to 130, the small one
    // from 95 to 105. The quad starts at (100, 100) between them, so it is hidden at 101 and mixes
    // half and half with the red at 115.
    const auto quad = make<Quad>(20, 20, 0x0000FF);
    stack->slot("middle")->setDisplay(quad);
    // An empty holder must change neither the picture nor the bounds nor what a touch hits.
    stack->slot("last")->holder();
    EXPECT_EQ(colorAt(101, 101), CRACKED);
    EXPECT_THAT(colorAt(115, 115), testing::AnyOf(0x7F0080u, 0x80007Fu, 0x800080u, 0x7F007Fu));
    EXPECT_EQ(stack->display()->bounds(), (Rect{70, 65, 60, 70}));
    EXPECT_EQ(stage().targetAt({115, 115}), quad);
    EXPECT_EQ(stage().targetAt({75, 70})->parent(), stack->display());
    EXPECT_EQ(stage().targetAt({60, 60}), &stage());
}

TEST_F(ShownArmatures, ASlotLooksTheSameWithAndWithoutAHolder) {
    const auto plain = start("bell");
    const auto held = start("bell");
    held->bone("body")->holder();
    for (const auto& bell : {plain, held}) {
        bell->display()->setPosition(bell == plain ? 50 : 150, 100);
        bell->playMovement("Crack");
        stage().add(bell->display());
    }
    // The second round sees the last frame, the cracked picture at alpha 0.5 over black. A
    // tolerance of 0x100 is one step of green, enough for rounding.
    for (const Color expected : {WHOLE, Color(0x008000)}) {
        EXPECT_NEAR(colorAt(50, 80), expected, 0x100);
        EXPECT_NEAR(colorAt(150, 80), expected, 0x100);
        EXPECT_EQ(held->display()->width(), plain->display()->width());
        step(500);
    }
}

} // namespace
