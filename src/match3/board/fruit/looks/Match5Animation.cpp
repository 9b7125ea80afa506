/*
 * Plays a comet once, in the piece's colour, and turns it towards its target when there is one.
 * Without a target the art keeps its own direction.
 */
#include "match3/board/fruit/looks/Match5Animation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

namespace {

/// The art points right; the target lies in the same row or column.
double turnTowards(Point from, Point target) {
    // Y grows downwards, so a target below gives PI / 2: from (100, 50) to (100, 200) the comet
    // points down.
    if (target.x == from.x)
        return from.y < target.y ? PI / 2 : -PI / 2;
    return target.x < from.x ? -PI : 0;
}

} // namespace

Match5Animation::Match5Animation(int color, std::optional<Point> targetPoint, OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::SKELETON_MATCH5_IDLE,
                        colorWord(color, COLOR_YELLOW) + "5Match"),
      _targetPoint(targetPoint) {
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

void Match5Animation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_MATCH5);
    armatureClip->centerPivot();
    // The angle depends on position(), so the animation must be placed before it goes on the
    // stage.
    if (_targetPoint)
        armatureClip->setRotation(turnTowards(position(), *_targetPoint));
}

} // namespace game
