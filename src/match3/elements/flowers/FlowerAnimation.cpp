#include "match3/elements/flowers/FlowerAnimation.h"

#include "assets/TesselAtlas.h"
#include "ui/effects/PivotPoint.h"

namespace game {

FlowerAnimation::FlowerAnimation(int remaining)
    : StagedSkin(TesselAtlas::ATLAS_FLOWERS, "AnimStone", movementOf(IDLES, remaining, IDLE1), CHANGES) {}

void FlowerAnimation::addToStageHandler() {
    StagedSkin::addToStageHandler();
    PivotPoint::center(armatureClip);
}

void FlowerAnimation::onAnimationComplete() {
    StagedSkin::onAnimationComplete();
    cb();
}

} // namespace game
