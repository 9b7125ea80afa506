/*
 * Switches a goal icon between an endless idle and a single reaction. playTarget stores the
 * callback and starts the reaction; the completion handler goes back to idle and then calls it.
 */
#include "match3/animations/CloudTargetAnimation.h"

#include "assets/TesselAtlas.h"

namespace game {

CloudTargetAnimation::CloudTargetAnimation()
    : CloudTargetAnimation(TesselAtlas::ATLAS_FIELD_CLOUDS_ANIM, "AnimTargetCloud", "AnimTargetIdle",
                           "AnimTargetCloud") {}

ColoredCloudTargetAnimation::ColoredCloudTargetAnimation()
    : CloudTargetAnimation(TesselAtlas::ATLAS_CLOUD_COLORED, "AnimTargetColor", "Idle", "TargetActive") {}

CloudTargetAnimation::CloudTargetAnimation(const char* art, const char* armatureId, const char* idle,
                                           const char* reaction)
    : ArmatureAnimation(art, art, armatureId), _idle(idle), _reaction(reaction) {}

void CloudTargetAnimation::playTarget(OnComplete onComplete) {
    if (!armature)
        return;
    _onReacted = std::move(onComplete);
    playSomeState(_reaction);
}

void CloudTargetAnimation::onAnimationComplete() {
    // The end of an idle pass must not count as a reaction.
    if (!armature || isIdle())
        return;
    playIdle();
    // Idle already plays and the member is already empty here, so the callback may itself call
    // playTarget.
    std::exchange(_onReacted, {})();
}

} // namespace game
