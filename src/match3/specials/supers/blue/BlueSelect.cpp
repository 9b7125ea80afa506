/*
 * Marks a picked cell with the armature that the cursor uses too. A timed call set in made() takes
 * it from its first movement into idling, while the scale waits until the clip is on the stage.
 */
#include "match3/specials/supers/blue/BlueSelect.h"

#include "assets/TesselAtlas.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/specials/supers/blue/BlueCursor.h"

namespace game {

namespace {

constexpr double IDLE_DELAY = 0.3;

} // namespace

BlueSelect::BlueSelect()
    : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::SKELETON_BLUE5_CURSOR) {
    setTouchable(false);
}

void BlueSelect::made() {
    ArmatureAnimation::made();
    // A hide that began within the delay goes on; idling would bring the mark back.
    const auto idleUnlessHiding = [this] {
        if (_state != BlueCursor::HIDE)
            playIdle();
    };
    call(IDLE_DELAY, idleUnlessHiding, this);
}

void BlueSelect::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_BLUE_CURSOR);
}

void BlueSelect::playIdle() {
    playSomeState(BlueCursor::IDLE, 0);
}

void BlueSelect::playHide() {
    playSomeState(BlueCursor::HIDE);
}

} // namespace game
