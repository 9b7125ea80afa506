#include "match3/elements/frogs/FrogAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/ColorWords.h"
#include "ui/effects/PivotPoint.h"

namespace game {

namespace {

constexpr ColorWords FROG_WORDS = {"Red", "Beige", "Yellow", "Green", "Blue", "Purple"};
constexpr const char *REST = "Idle2", *JUMP = "Jump", *ROTATE = "Rotate";
constexpr double TURN_DELAY = 0.1, TURN_TIME = 0.6;

} // namespace

FrogAnimation::FrogAnimation(int color)
    : ArmatureAnimation(TesselAtlas::ATLAS_FROGS, TesselAtlas::ATLAS_FROGS,
                        "Anim" + colorWord(color, COLOR_NONE, FROG_WORDS) + "Frog") {
    _state = REST;
}

void FrogAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    PivotPoint::center(armatureClip);
}

void FrogAnimation::play() {
    if (armature)
        playSomeState(_state);
}

void FrogAnimation::playOnce(const char* movement) {
    _state = movement;
    play();
}

void FrogAnimation::jump() {
    playOnce(JUMP);
}

void FrogAnimation::startAnimationLose(OnComplete onTurned) {
    _escaping = true;
    playOnce(ROTATE);
    const Ref<Tween> turn = tween(armatureClip, TURN_TIME, "easeOutIn");
    turn->delay(TURN_DELAY)->onDone(std::move(onTurned))->owner(this);
    if (armatureClip)
        turn->to("rotation", -PI / 2);
}

void FrogAnimation::stopAnimation() {
    _escaping = false;
    stop();
}

void FrogAnimation::onAnimationComplete() {
    playOnce(_state == ROTATE || (_state == JUMP && _escaping) ? JUMP : REST);
}

} // namespace game
