/*
 * Plays a light on a cell, at once or after a delay. When delayed, it is made transparent, held
 * still on reaching the stage, and then started and faded in by a timed call.
 */
#include "match3/specials/supers/green/SuperGreenLightAnimation.h"

#include "core/log/Log.h"
#include "engine/tween/Scheduler.h"
#include "rules/FruitConstants.h"

namespace game {

namespace {

constexpr double FADE_IN_TIME = 0.5;

} // namespace

SuperGreenLightAnimation::SuperGreenLightAnimation(double delay)
    : SuperArmature(TesselAtlas::SKELETON_SUPER_GREEN_LIGHT, "Green5LightAnimation", {}, ANIM_SCALE), _delay(delay) {}

void SuperGreenLightAnimation::made() {
    SuperArmature::made();
    if (_delay <= 0)
        return;
    setAlpha(0);
    call(
        _delay, [this] { startPlay(); }, this);
}

void SuperGreenLightAnimation::keepShining() {
    _endless = true;
}

void SuperGreenLightAnimation::addToStageHandler() {
    SuperArmature::addToStageHandler();
    // Otherwise the movement would run unseen during the delay.
    if (_delay > 0)
        stop();
}

void SuperGreenLightAnimation::startPlay() {
    // The wait is over, so a light that reaches the stage after this is not stopped again.
    _delay = 0;
    if (!armature) {
        setAlpha(1);
        Log::w("[SuperGreenLightAnimation]::startPlay - animation not created");
        return;
    }
    play();
    tween(this, FADE_IN_TIME, "easeOut")->to("alpha", 1)->owner(this);
}

void SuperGreenLightAnimation::onAnimationComplete() {
    // Restarts instead of passing the end on to the base class.
    if (_endless && armature)
        play();
    else
        SuperArmature::onAnimationComplete();
}

} // namespace game
