/*
 * Alternates an idle movement with timed rests. Each completed movement decides what follows: the
 * show leads straight to idle, idle to a rest, and other movements hold until changeState is
 * called.
 */
#include "match3/animations/RestingAnimation.h"

#include "engine/time/Clock.h"

namespace game {

RestingAnimation::RestingAnimation(const char* pack, const char* armatureId, const char* firstMovement)
    : ArmatureAnimation(pack, pack, armatureId) {
    _state = firstMovement;
    _wantRemove = false;
}

void RestingAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->centerPivot();
}

void RestingAnimation::play() {
    changeState(_state);
}

void RestingAnimation::changeState(const std::string& movement) {
    // A rest still running would cut into the new movement with an idle.
    cancel(_restTimer);
    playSomeState(movement);
}

void RestingAnimation::onAnimationComplete() {
    stop();
    removeCompleteEvent();
    if (!armature)
        return;
    const auto idle = [this] { changeState(IDLE); };
    if (_state == SHOW)
        idle();
    else if (_state == IDLE)
        _restTimer = after(restMs(), idle, this);
}

} // namespace game
