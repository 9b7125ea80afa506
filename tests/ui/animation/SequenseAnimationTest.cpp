#include "ui/animation/SequenseAnimation.h"

#include "assets/TesselAssets.h"
#include "engine/display/Stage.h"
#include "kit/EngineTest.h"
#include "kit/SmallArt.h"

namespace game {
namespace {

/// A frame lasts 0.1 s, and the width of its texture tells which it is.
class Flame : public SequenseAnimation {
public:
    explicit Flame(int repeat, std::string atlas = "Fire", std::string prefix = "flame", bool morph = false)
        : SequenseAnimation(std::move(atlas), std::move(prefix)) {
        _repeat = repeat;
        _fps = 10;
        _morphMode = morph;
        _onComplete = OnComplete([this] { ++reports; }, nullptr);
    }
    double shown() const { return _clip->texture()->width(); }
    using SequenseAnimation::_clip;
    using SequenseAnimation::_clipMorph;
    using SequenseAnimation::isRevertAnim;

    int reports = 0;
};

class Sequences : public kit::EngineTest {
protected:
    Sequences() { assets.addTextureAtlas("Fire", kit::makeAtlas({"flame1", "flame2", "flame3", "smoke"})); }
    template <class... A>
    Ref<Flame> show(A... arguments) {
        auto flame = make<Flame>(arguments...);
        stage().add(flame);
        return flame;
    }

    AssetManagerZip& assets = TesselAssets::instance().getAssets();
};

TEST_F(Sequences, PlayTheirPassesOnTheStageAndStayEmpty) {
    const auto twice = show(2), endless = show(0), waiting = make<Flame>(1);
    stepFrames(35);
    EXPECT_EQ(twice->shown(), 30);
    stepFrames(1);
    EXPECT_EQ(twice->reports, 1);
    EXPECT_TRUE(twice->onStage());
    EXPECT_EQ(twice->count(), 0);
    step(1000);
    EXPECT_EQ(twice->reports + endless->reports + waiting->reports, 1);
    EXPECT_EQ(endless->count(), 1);
}

TEST_F(Sequences, EndOnceWhenTheirArtIsMissingUnlessTheyAreEndless) {
    const Ref<Flame> flames[] = {show(3, "None"), show(1, "Fire", "none"), show(0, "None")};
    step(MISSING_ART_MS - 1);
    EXPECT_EQ(flames[0]->reports + flames[1]->reports, 0);
    step(2000);
    EXPECT_EQ(flames[0]->reports, 1);
    EXPECT_EQ(flames[1]->reports, 1);
    EXPECT_EQ(flames[2]->reports, 0);
}

TEST_F(Sequences, EndAlsoWhenTheyAreStartedAgainFromAMissingAtlas) {
    const auto flame = show(1);
    step(1000);
    flame->setRepeat(2);
    flame->setOnComplete(OnComplete([&] { ++flame->reports; }, nullptr));
    flame->switchAtlas("None");
    step(1000);
    EXPECT_EQ(flame->reports, 2);
}

TEST_F(Sequences, SwitchTheirAtlasInPlaceAndBackwardsOnlyOnce) {
    assets.addTextureAtlas("Ice", kit::makeAtlas({"other", "flame1", "flame2"}));
    const auto flame = show(0);
    flame->_clip->setPivot(3, 4);
    flame->_clip->setScaleX(-2);
    flame->_clip->setPosition(5, 6);
    const Point corner = flame->_clip->toGlobal({});

    flame->isRevertAnim = true;
    flame->switchAtlas("None");
    EXPECT_EQ(flame->shown(), 10);
    flame->switchAtlas("Ice");
    EXPECT_EQ(flame->shown(), 30);
    EXPECT_EQ(flame->_clip->toGlobal({}), corner);
    flame->switchAtlas("Ice");
    EXPECT_EQ(flame->shown(), 20);
    EXPECT_EQ(flame->count(), 1);
}

TEST_F(Sequences, TakeTheirFramesAnewFromAnAtlasThatWasLoadedAgain) {
    EXPECT_EQ(show(0)->shown(), 10);
    assets.addTextureAtlas("Fire", kit::makeAtlas({"smoke", "flame1"}));
    EXPECT_EQ(show(0)->shown(), 20);
}

TEST_F(Sequences, FadeThePreviousFrameOutWhenTheyMorph) {
    const auto flame = show(0, "Fire", "flame", true);
    stepFrames(15);
    EXPECT_EQ(flame->_clip->frame(), 2);
    EXPECT_EQ(flame->_clipMorph->frame(), 1);
    EXPECT_NEAR(flame->_clipMorph->alpha(), 0.25, 1e-9);
}

} // namespace
} // namespace game
