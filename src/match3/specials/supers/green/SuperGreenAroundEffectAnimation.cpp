/*
 * Plays an arrow as a small state machine: the movement name is put together from the armature and
 * the state, and the end of the entry leads into idling. A pulse tween runs alongside from the
 * moment the arrow is on the stage.
 */
#include "match3/specials/supers/green/SuperGreenAroundEffectAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/tween/Scheduler.h"
#include "rules/FruitConstants.h"

#include <cmath>

namespace game {

namespace {

// Indexed by Type, as the words below are by State, so the order must match the enums.
constexpr const char* ARMATURES[] = {"Green5ActionRight", "Green5ActionTopRight"};
/// A movement is named after its armature and one of these.
constexpr const char* STATE_WORDS[] = {"In", "Idle", "Selected", "Disabled"};
constexpr double PULSE_TIME = 0.8, PULSE_SCALE = 1.2;

} // namespace

SuperGreenAroundEffectAnimation::SuperGreenAroundEffectAnimation(Type type)
    : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::SKELETON_SUPER_GREEN_TOP_RIGHT,
                        ARMATURES[type]) {
    // The entry has to end for onAnimationComplete() to move on to idling.
    _repeat = 1;
}

void SuperGreenAroundEffectAnimation::setState(State state) {
    // Kept even without an armature, so that play() can apply it later. Idle on the first armature
    // gives "Green5ActionRightIdle", and 0 lets it repeat without end.
    _arrowState = state;
    if (armature)
        playSomeState(_armatureId + STATE_WORDS[state], state == STATE_IDLE ? 0 : 1);
}

void SuperGreenAroundEffectAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(ANIM_SCALE);
    // The pulse swings half a cell outward: at rotation 0 that is to the right.
    const Point out = position() + Point{std::cos(rotation()), std::sin(rotation())} * HALF_CELL;
    tween(this, PULSE_TIME)
        ->to("scale", PULSE_SCALE)
        ->to("x", out.x)
        ->to("y", out.y)
        ->repeat(0)
        ->reverse()
        ->owner(this);
}

void SuperGreenAroundEffectAnimation::onAnimationComplete() {
    if (armature && _arrowState == STATE_IN)
        setState(STATE_IDLE);
    else
        ArmatureAnimation::onAnimationComplete();
}

} // namespace game
