/*
 * Keeps a sequence clip on the cell of a moving element: once the clip is on the stage, each FRAME
 * event puts it half a cell right of and below the element's position, which is the middle of its
 * cell.
 */
#include "match3/animations/ChangeSetAnimation.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "match3/animations/AnimationConstants.h"
#include "rules/FruitConstants.h"

namespace game {

ChangeSetAnimation::ChangeSetAnimation(DisplayObject* fruit, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, "ChangeSet"), _fruit(fruit) {
    _fps = AnimationConstants::FPS_CHANGE_SET;
    _onComplete = std::move(onComplete);
}

void ChangeSetAnimation::made() {
    construct();
    if (!_clip)
        Log::w("ChangeSetAnimation animation not created. Skip");
}

void ChangeSetAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip();
    on(FRAME, this, &ChangeSetAnimation::followFruit);
}

void ChangeSetAnimation::followFruit() {
    // The reference is weak: after the element has gone, the light stays where it last was.
    if (_fruit)
        setPosition(_fruit->position() + Point{HALF_CELL, HALF_CELL});
}

} // namespace game
