/*
 * Plays a skeleton animation in one of two ways, fixed in the constructor through _state. While
 * that is empty, play() leaves the idle to the base class; for STATE_FINISH it holds a name to
 * jump to.
 */
#include "match3/board/fruit/looks/HotspotAnimationSuper.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

HotspotAnimationSuper::HotspotAnimationSuper(int color, int state, OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::SKELETON_MATCH5_IDLE,
                        colorWord(color, COLOR_GREEN) + "5MatchIdle") {
    // In the endless state the callback is dropped, since only the finishing run stores it.
    if (state != STATE_FINISH)
        return;
    _state = colorWord(color, COLOR_GREEN) + "5Finish";
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

void HotspotAnimationSuper::play() {
    if (_state.empty())
        ArmatureAnimation::play();
    else
        jumpAndPlay(_state);
}

void HotspotAnimationSuper::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_HOTSPOT_SUPER);
    armatureClip->centerPivot();
}

} // namespace game
