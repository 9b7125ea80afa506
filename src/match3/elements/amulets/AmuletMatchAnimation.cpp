/*
 * Prepares the gold flash: the constructor sets its speed and callback, and the stage handler
 * scales, shifts and blends the clip.
 */
#include "match3/elements/amulets/AmuletMatchAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "ui/effects/SafeBlendMode.h"

namespace game {

namespace {

// Together with additive blending this brightens the amulet under the flash instead of covering
// it.
constexpr double FLASH_ALPHA = 0.5;
constexpr double FLASH_Y = -15;

} // namespace

AmuletMatchAnimation::AmuletMatchAnimation(OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_AMULET_ANIMATION, "GoldMatch") {
    _fps = AnimationConstants::FPS_MATCH3;
    _onComplete = std::move(onComplete);
}

void AmuletMatchAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_MATCH3);
    _clip->setY(FLASH_Y);
    _clip->setBlend(SafeBlendMode::ADD);
    _clip->setAlpha(FLASH_ALPHA);
}

} // namespace game
