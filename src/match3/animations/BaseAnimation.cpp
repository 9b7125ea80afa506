#include "match3/animations/BaseAnimation.h"

#include "engine/tween/Scheduler.h"

namespace game {

BaseAnimation::BaseAnimation(std::string atlasId, std::string skeletonId, std::string armatureId)
    : ArmatureAnimation(std::move(atlasId), std::move(skeletonId), std::move(armatureId)) {
    _wantRemove = false;
}

void BaseAnimation::made() {
    construct();
    addCompleteEvent();
    setLoop(false);
}

void BaseAnimation::playNext(const std::string& movementId) {
    callNext(OnComplete([this, movementId] { jumpAndPlay(movementId); }, this));
}

void BaseAnimation::callNext(OnComplete call) {
    setLoop(false);
    _next = std::move(call);
    if (!armature)
        endWithoutArt();
}

void BaseAnimation::onAnimationComplete() {
    if (_repeat >= 0)
        --_repeat;
    if (_repeat == 0)
        _next();
    if (_wantRemove)
        dispose();
}

void BaseAnimation::appear(double seconds) {
    setAlpha(0);
    tween(this, seconds)->to("alpha", 1);
}

void BaseAnimation::disappear(double seconds) {
    tween(this, seconds)->to("alpha", 0)->onDone([this] {
        if (armature && armature->playing())
            _wantRemove = true;
        else
            dispose();
    });
}

void BaseAnimation::clean() {
    _next.reset();
    _wantRemove = false;
    scheduler().removeTweens(this);
}

void BaseAnimation::dispose() {
    clean();
    ArmatureAnimation::dispose();
}

} // namespace game
