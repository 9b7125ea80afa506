/*
 * Plays one movement per stage and stops at its end; change looks the movement up in a table given
 * by the subclass.
 */
#include "match3/animations/StagedSkin.h"

namespace game {

// The table is only viewed, so it must outlive the skin.
StagedSkin::StagedSkin(const char* art, std::string armatureId, std::string firstMovement, Stages changes)
    : ArmatureAnimation(art, art, std::move(armatureId)), _changes(changes) {
    _state = std::move(firstMovement);
}

std::string StagedSkin::movementOf(Stages stages, int number, std::string fallback) {
    for (const Stage& stage : stages)
        if (stage.number == number)
            return stage.movement;
    return fallback;
}

void StagedSkin::play() {
    playSomeState(_state);
}

void StagedSkin::change(int stage) {
    // The present state serves as fallback.
    playSomeState(movementOf(_changes, stage, _state));
}

void StagedSkin::onAnimationComplete() {
    stop();
    removeCompleteEvent();
}

} // namespace game
