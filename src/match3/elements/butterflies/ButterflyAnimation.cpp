#include "match3/elements/butterflies/ButterflyAnimation.h"

#include "assets/TesselAtlas.h"
#include "ui/effects/PivotPoint.h"

namespace game {

ButterflyAnimation::ButterflyAnimation(int remaining)
    : StagedSkin(TesselAtlas::ATLAS_BUTTERFLY, "AnimButterfly", movementOf(IDLES, remaining, IDLE1), CHANGES) {}

void ButterflyAnimation::addToStageHandler() {
    StagedSkin::addToStageHandler();
    PivotPoint::center(armatureClip);
}

void ButterflyAnimation::onAnimationComplete() {
    StagedSkin::onAnimationComplete();
    if (_state == CHANGE3) {
        cbRotate();
        playSomeState(CHANGE4);
    } else if (_state == CHANGE4) {
        cbFly();
        playSomeState(FLY);
    } else if (_state == FLY) {
        play();
    }
}

} // namespace game
