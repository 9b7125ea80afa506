/*
 * Plays the armature of a colour once along a matched line, turned to the side in which the line
 * runs.
 */
#include "match3/animations/Match4Animation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

Match4Animation::Match4Animation(int color, Point direction, OnComplete onComplete, std::string animationId)
    : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::SKELETON_MATCH4, calcArmature(color),
                        std::move(animationId)),
      _direction(direction) {
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

std::string Match4Animation::calcArmature(int color) {
    return isColor(color) ? colorWord(color) + "Match4" : "";
}

// One part of a unit step is 0, so the sum gives the sign: (1, 0) and (0, 1) keep the art as
// drawn, (-1, 0) and (0, -1) give -1 and turn it by half.
void Match4Animation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_MAIN);
    armatureClip->centerPivot();
    // The art points right, and down after the creator's quarter turn.
    if (_direction.x + _direction.y < 0)
        armatureClip->setRotation(-PI);
}

} // namespace game
