#include "match3/elements/guns/GunWitchAnimation.h"

#include "assets/TesselAtlas.h"
#include "ui/effects/PivotPoint.h"

namespace game {

namespace {

constexpr double BODY_SCALE = 0.8;
constexpr const char *IDLE = "gun_idle", *SHOT = "gun_shot", *VANISH = "gun_vanish";

} // namespace

GunWitchAnimation::GunWitchAnimation()
    : ArmatureAnimation(TesselAtlas::ATLAS_WITCH_GUN, TesselAtlas::ATLAS_WITCH_GUN, "gun_anim") {}

void GunWitchAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(BODY_SCALE);
    PivotPoint::center(armatureClip);
}

void GunWitchAnimation::play() {
    if (armature)
        playSomeState(IDLE);
}

void GunWitchAnimation::show() {
    playSomeState(SHOT);
}

void GunWitchAnimation::vanish(OnComplete onGone) {
    _onComplete = std::move(onGone);
    playSomeState(VANISH);
}

void GunWitchAnimation::onAnimationComplete() {
    if (_state == SHOT)
        play();
    else if (_state == VANISH)
        std::exchange(_onComplete, {})();
}

} // namespace game
