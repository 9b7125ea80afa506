/*
 * Scales and centres the body of a witch gun once it is on the stage, and keeps the callback of
 * its vanishing until that animation completes.
 */
#include "match3/animations/guns/GunWitchAnimation.h"

#include "assets/TesselAtlas.h"
#include "ui/effects/PivotPoint.h"

namespace game {

namespace {

constexpr double BODY_SCALE = 0.8;

} // namespace

GunWitchAnimation::GunWitchAnimation()
    : ArmatureAnimation(TesselAtlas::ATLAS_WITCH_GUN, TesselAtlas::ATLAS_WITCH_GUN, "gun_anim") {}

void GunWitchAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(BODY_SCALE);
    PivotPoint::center(armatureClip);
}

void GunWitchAnimation::vanish(OnComplete onGone) {
    // Stored before the state starts, so the completion handler finds it.
    _onComplete = std::move(onGone);
    playSomeState("gun_vanish");
}

void GunWitchAnimation::jumpIfBuilt(const std::string& movement) {
    if (armature)
        jumpAndPlay(movement);
}

} // namespace game
