/*
 * Fires short star bursts into a layer and follows them frame by frame through rise, fall and
 * removal, and through pause, reuse and a missing recipe or map. A helper returns the batch that a
 * burst added, or null if there was none. The layer is never put on the stage, yet the bursts run.
 */
#include "assets/AssetManagerZip.h"
#include "engine/display/Stage.h"
#include "kit/EngineTest.h"
#include "kit/SmallArt.h"
#include "ui/effects/particles/ParticleManager.h"

namespace game {
namespace {

class Bursts : public kit::EngineTest {
protected:
    Bursts() {
        map->addTexture("ParticleStar", makeTexture(2, 2, 0xFFFFFFFF));
        // Reads the member at each call, so a test can take the map away later by resetting it.
        ParticleManager::setAssetSource([this] { return map.get(); });
    }
    Ref<QuadBatch> burst(std::string_view preset = ParticlesPreset::CONVERT_MOVES_TO_SCORE) {
        const int before = layer->count();
        ParticleManager::createParticles(layer, preset, 500, 300);
        return layer->count() > before ? dynamic_cast<QuadBatch*>(layer->at(before)) : nullptr;
    }

    Ref<AssetManagerZip> map = make<AssetManagerZip>();
    Ref<Sprite> layer = make<Sprite>();
};

TEST_F(Bursts, StartAroundTheirPointRiseFallAndGo) {
    for (int round = 0; round < 20; ++round) {
        const auto stars = burst();
        stepFrames(1);
        ASSERT_EQ(stars->count(), 16);
        const Rect start = stars->bounds();
        EXPECT_LT(std::max(start.width, start.height), 62);
        EXPECT_TRUE(start.contains({500, 300}));
        // y grows downwards: the smaller top after 4 frames is the rise, the larger bottom after
        // 16 more the fall. Another 21, 42 frames in all, and the batch has left the layer.
        stepFrames(4);
        EXPECT_LT(stars->bounds().y, start.y);
        stepFrames(16);
        ASSERT_TRUE(stars->parent());
        EXPECT_GT(stars->bounds().bottom(), start.bottom());
        stepFrames(21);
        EXPECT_EQ(layer->count(), 0);
    }
    // No frame listener stays on the stage once the last burst has gone.
    EXPECT_FALSE(stage().has(Stage::FRAME));
}

TEST_F(Bursts, FreezeInAPauseAndReuseTheirBatchAlsoAfterTheLayerHasGone) {
    const auto first = burst();
    stepFrames(1);
    const Rect place = first->bounds();
    ParticleManager::setPause(true);
    EXPECT_FALSE(burst());
    stepFrames(100);
    EXPECT_EQ(first->bounds(), place);

    ParticleManager::setPause(false);
    layer->dispose();
    stepFrames(100);
    // The same batch is used again, although the layer that held it was disposed.
    EXPECT_EQ(burst(), first);
    stepFrames(1);
    EXPECT_EQ(first->count(), 16);
}

TEST_F(Bursts, ShowNothingWithoutARecipeOrAMap) {
    kit::LoggedErrors errors;
    burst("unknown");
    stepFrames(1);
    EXPECT_EQ(layer->count(), 0);
    map.reset();
    EXPECT_FALSE(burst());
    EXPECT_THAT(errors.lines, testing::ElementsAre("[ParticlePack] Error Set Params No Image"));
}

} // namespace
} // namespace game
