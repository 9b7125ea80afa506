/*
 * Runs a skeletal animation through three phases: it shows itself once, loops its idle, and on
 * playAction plays a movement, holds its end and reports. Completion of one animation drives the
 * change to the next.
 */
#include "match3/specials/boosters/BoosterFigure.h"

#include "engine/tween/Scheduler.h"

namespace game {

BoosterFigure::BoosterFigure(const Art& art) : ArmatureAnimation(art.atlas, art.skeleton), _art(art) {}

void BoosterFigure::dispose() {
    if (const OnComplete onFinish = std::exchange(_onFinish, {}))
        call(0, onFinish); // it has an owner of its own
    ArmatureAnimation::dispose();
}

void BoosterFigure::play() {
    // Once idling or acting, a further play does not bring the appearance back.
    if (_phase == Phase::Show)
        playShow();
}

void BoosterFigure::playShow() {
    _phase = Phase::Show;
    playSomeState(_art.show);
}

void BoosterFigure::playAction(const char* movement, OnComplete onFinish) {
    _phase = Phase::Action;
    _onFinish = std::move(onFinish);
    playSomeState(movement);
}

Bone* BoosterFigure::bone(const char* name) const {
    return armature ? armature->bone(name) : nullptr;
}

void BoosterFigure::onAnimationComplete() {
    if (_phase == Phase::Action) {
        stop();
        // Taken out before it is called, so a later dispose has nothing left to report.
        std::exchange(_onFinish, {})();
    } else if (armature && (_phase == Phase::Show || !armature->playing())) {
        _phase = Phase::Idle;
        playSomeState(_art.idle, 0);
    }
}

} // namespace game
