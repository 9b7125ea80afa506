/*
 * Runs the scale tweens of the pop: an optional swelling, then the settling, then the callback and
 * its own disposal.
 */
#include "match3/board/fruit/looks/AddFruitAnimation.h"

#include "engine/tween/Scheduler.h"

namespace game {

namespace {

constexpr double SETTLE_SECONDS = 0.2;

} // namespace

AddFruitAnimation::AddFruitAnimation(DisplayObject* target, bool settleOnly, OnComplete onComplete)
    : _target(target), _originalScale{target->scaleX(), target->scaleY()}, _settleOnly(settleOnly),
      _onComplete(std::move(onComplete)) {}

Ref<AddFruitAnimation> AddFruitAnimation::to(DisplayObject* target, OnComplete onComplete) {
    return make<AddFruitAnimation>(target, false, std::move(onComplete));
}

void AddFruitAnimation::made() {
    // Callers need not store the animation: it holds itself while the tweens run.
    holdSelf(true);
    if (_settleOnly)
        return settle();
    constexpr double SWELL_SCALE = 1.5;
    constexpr double SWELL_SECONDS = 0.05;
    tween(_target, SWELL_SECONDS)->to("scale", SWELL_SCALE)->onDone([this] { settle(); })->owner(this);
}

void AddFruitAnimation::settle() {
    const auto finish = [this] {
        // The callback is taken out and run before dispose(), which would clear it. An early
        // dispose() therefore never calls it.
        std::exchange(_onComplete, {})();
        dispose();
    };
    tween(_target, SETTLE_SECONDS)->to("scale", 1)->onDone(finish)->owner(this);
}

void AddFruitAnimation::dispose() {
    // The scale from construction returns here: a target that began at 0.8 settles to 1, then is
    // set to 0.8.
    if (_target) {
        _target->setScaleX(_originalScale.x);
        _target->setScaleY(_originalScale.y);
    }
    _target.reset();
    _onComplete.reset();
    Object::dispose();
}

} // namespace game
