#include "match3/specials/supers/yellow/SuperYellowTornadoAnimation.h"

#include "engine/tween/Scheduler.h"
#include "rules/FruitConstants.h"
#include "ui/effects/ScreenShaker.h"

namespace game {

SuperYellowTornadoAnimation::SuperYellowTornadoAnimation()
    : SuperArmature(TesselAtlas::SKELETON_SUPER_YELLOW, "Yellow5Action", "Yellow5TornadoStart", ANIM_SCALE) {
    _repeat = 0;
    setAlpha(0.9);
}

void SuperYellowTornadoAnimation::addToStageHandler() {
    armature->setInterpolate(false); // its art has a key frame for every frame
    SuperArmature::addToStageHandler();
    const auto shake = [epicenter = toGlobal({})] { ScreenShaker::getInstance().shake(epicenter, SHAKE_POWER); };
    repeatCall(SHAKE_INTERVAL, shake, 0, this);
}

void SuperYellowTornadoAnimation::playFinish(OnComplete onComplete) {
    if (!armature)
        return onComplete();
    _onComplete = std::move(onComplete);
    playSomeState("Yellow5TornadoFinish");
}

} // namespace game
