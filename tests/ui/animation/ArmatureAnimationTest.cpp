#include "ui/animation/ArmatureAnimation.h"

#include "assets/TesselAssets.h"
#include "engine/display/Stage.h"
#include "engine/formats/Json.h"
#include "engine/skeleton/SkeletalClock.h"
#include "engine/skeleton/SkeletonFactory.h"
#include "kit/EngineTest.h"
#include "kit/SmallArt.h"
#include "ui/RunningLevel.h"

namespace game {
namespace {

/// "Swing" loops in 0.1 s, "Crack" lasts 0.5 s.
constexpr char BELLS[] = R"({"frameRate": 30, "armatures": [
    {"name": "Bell", "bones": [{"name": "b"}], "slots": [{"name": "b", "bone": "b", "pictures": [{"texture": "bell"}]}],
     "movements": [{"name": "Swing", "frames": 3, "loop": true}, {"name": "Crack", "frames": 15}]},
    {"name": "Gong", "bones": [{"name": "b"}], "slots": [{"name": "b", "bone": "b", "pictures": [{"texture": "gong"}]}],
     "movements": [{"name": "Swing", "frames": 3, "loop": true}]}]})";

class Bell : public ArmatureAnimation {
public:
    explicit Bell(int repeat, bool wantRemove = true, std::string atlas = "Bells", std::string skeleton = "Bells")
        : ArmatureAnimation(std::move(atlas), std::move(skeleton)) {
        _repeat = repeat;
        _wantRemove = wantRemove;
        _onComplete = OnComplete([this] { ++reports, goneAtReport = disposed() && !parent(); }, nullptr);
    }
    using ArmatureAnimation::playSomeState;

    int observedEnds = 0;
    int reports = 0;
    bool goneAtReport = false;

private:
    void onAnimationComplete() override {
        ArmatureAnimation::onAnimationComplete();
        ++observedEnds;
    }
};

struct SomeLevel final : RunningLevel {
    SomeLevel() { install(this); }
    void scaleCells(double) override {}
};

class Armatures : public kit::EngineTest {
protected:
    Armatures() {
        assets.addTextureAtlas("Bells", kit::makeAtlas({"bell", "gong"}));
        assets.addObject("Bells", parseJson(BELLS));
        assets.addObject("Broken", Value::object());
    }
    template <class... A>
    Ref<Bell> show(A... arguments) {
        auto bell = make<Bell>(arguments...);
        stage().add(bell);
        return bell;
    }

    AssetManagerZip& assets = TesselAssets::instance().getAssets();
};

TEST_F(Armatures, CountTheEndsOfTheirMovement) {
    const struct {
        int repeat;
        bool wantRemove;
        int observedEnds, reports;
        bool stays;
    } cases[] = {{1, true, 1, 1, false},
                 {3, true, 3, 1, false},
                 {2, false, 2, 1, true},
                 {0, true, 0, 0, true},
                 {-1, true, 5, 0, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.repeat);
        const auto bell = show(each.repeat, each.wantRemove);
        stepFrames(31);
        EXPECT_EQ(bell->observedEnds, each.observedEnds);
        EXPECT_EQ(bell->reports, each.reports);
        EXPECT_EQ(bell->onStage(), each.stays);
        EXPECT_EQ(bell->goneAtReport, !each.stays);
    }
}

TEST_F(Armatures, WaitForTheStageAndLeaveTheClockWhenDropped) {
    auto bell = make<Bell>(0);
    EXPECT_EQ(skeletalClock().count(), 0u);
    stage().add(bell);
    EXPECT_EQ(skeletalClock().count(), 1u);
    bell->removeFromParent();
    bell.reset();
    stepFrames(1);
    EXPECT_EQ(skeletalClock().count(), 0u);
}

TEST_F(Armatures, ObserveAMovementThatIsChosenLater) {
    const auto bell = show(0);
    bell->playSomeState("Crack");
    stepFrames(29);
    EXPECT_EQ(bell->reports, 0);
    stepFrames(1);
    EXPECT_EQ(bell->reports, 1);
}

TEST_F(Armatures, CanBeExchangedAlsoAfterASiblingHasGone) {
    const auto bell = show(0);
    show(0)->dispose();
    const Ref<DisplayObject> first = bell->at(0);
    bell->playArmature("Bell");
    EXPECT_EQ(bell->at(0), first);

    bell->playArmature("Gong");
    EXPECT_EQ(bell->count(), 1);
    EXPECT_EQ(bell->width(), 20);
    EXPECT_EQ(skeletalClock().count(), 1u);
}

TEST_F(Armatures, EndOnceAndNotAtOnceWhenTheirArtIsMissing) {
    const std::pair<const char*, const char*> cases[] = {{"None", "Bells"}, {"Bells", "None"}, {"Bells", "Broken"}};
    for (const auto& [atlas, skeleton] : cases) {
        SCOPED_TRACE(skeleton);
        const auto bell = show(3, true, atlas, skeleton);
        step(MISSING_ART_MS - 1);
        EXPECT_EQ(bell->reports, 0);
        step(1000);
        EXPECT_EQ(bell->observedEnds, 1);
        EXPECT_TRUE(bell->goneAtReport);
    }
}

TEST_F(Armatures, WithoutArtEndEveryMovementThatIsAskedOfThem) {
    const auto skin = show(0, false, "None");
    step(1000);
    skin->playSomeState("Crack", 2);
    step(1000);
    EXPECT_EQ(skin->observedEnds, 2);
    EXPECT_EQ(skin->repeat(), 0);

    skin->playSomeState("Crack");
    skin->dispose();
    step(1000);
    EXPECT_EQ(skin->observedEnds, 2);
}

TEST_F(Armatures, EndAMovementThatTheirSkeletonLacksWhateverTheCount) {
    const auto bell = show(0);
    bell->playSomeState("Toll", 3);
    step(1000);
    EXPECT_EQ(bell->reports, 1);
    takeLog();
}

TEST_F(Armatures, KeepTheirSkeletonUntilTheLevelIsLeft) {
    show(0)->dispose();
    EXPECT_FALSE(skeletons().data("Bells"));

    const SomeLevel level;
    show(0)->dispose();
    EXPECT_TRUE(skeletons().data("Bells"));
    EXPECT_FALSE(skeletons().atlas("Bells"));
    ArmatureAnimation::disposeFieldSkeletons();
    EXPECT_FALSE(skeletons().data("Bells"));
}

TEST_F(Armatures, DoNotUseTheAtlasOfAnEarlierLevel) {
    const auto leftOver = show(0);
    assets.addTextureAtlas("Bells", kit::makeAtlas({"gong", "bell"}));
    EXPECT_EQ(show(0)->width(), 20);
}

} // namespace
} // namespace game
