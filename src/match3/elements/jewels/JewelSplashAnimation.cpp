#include "match3/elements/jewels/JewelSplashAnimation.h"

#include "assets/TesselAtlas.h"
#include "ui/effects/PivotPoint.h"

namespace game {

JewelSplashAnimation::JewelSplashAnimation()
    : ArmatureAnimation(TesselAtlas::ATLAS_JEWEL, TesselAtlas::ATLAS_JEWEL, "AnimDustExplosion") {}

void JewelSplashAnimation::play() {
    playSomeState("Active");
}

void JewelSplashAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    PivotPoint::center(armatureClip);
}

} // namespace game
