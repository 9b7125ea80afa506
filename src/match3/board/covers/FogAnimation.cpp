#include "match3/board/covers/FogAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"

namespace game {

FogAnimation::FogAnimation()
    : ArmatureAnimation(TesselAtlas::ATLAS_FOG_ANIMATION, TesselAtlas::ATLAS_FOG_ANIMATION, "AnimFog") {}

void FogAnimation::play() {
    playSomeState("AnimFog", 0);
}

void FogAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_MAIN);
}

} // namespace game
