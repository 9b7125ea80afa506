#include "match3/specials/supers/SuperArmature.h"

namespace game {

SuperArmature::SuperArmature(std::string skeletonId, std::string armatureId, std::string movement, double clipScale,
                             OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, std::move(skeletonId), std::move(armatureId)),
      _movement(std::move(movement)), _clipScale(clipScale) {
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

void SuperArmature::play() {
    if (_movement.empty())
        ArmatureAnimation::play();
    else
        jumpAndPlay(_movement);
}

void SuperArmature::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(_clipScale);
    armatureClip->centerPivot();
}

} // namespace game
