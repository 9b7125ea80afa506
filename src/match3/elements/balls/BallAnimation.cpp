/*
 * Chains the movements of a ball's picture whenever one ends: a waiting nextAnimation goes first,
 * the idle movement repeats after a pause, and a rolling one starts again at once.
 */
#include "match3/elements/balls/BallAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/time/Clock.h"
#include "ui/effects/PivotPoint.h"

namespace game {

namespace {

constexpr double IDLE_PAUSE_MS = 2000;

} // namespace

BallAnimation::BallAnimation() : ArmatureAnimation(TesselAtlas::ATLAS_BALL, TesselAtlas::ATLAS_BALL, "AnimBall") {
    _state = IDLE2;
}

void BallAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    PivotPoint::center(armatureClip);
}

void BallAnimation::playState(const std::string& movement) {
    cancel(_idleTimer); // or it would rock in the middle of a roll
    // A follow-up left from the previous roll would cut the new movement off after its first run.
    nextAnimation.clear();
    playSomeState(movement);
}

void BallAnimation::onAnimationComplete() {
    if (!nextAnimation.empty()) {
        playSomeState(std::exchange(nextAnimation, {}));
    } else if (_state == IDLE2) {
        const auto rock = [this] { playSomeState(IDLE2); };
        _idleTimer = after(IDLE_PAUSE_MS, rock, this);
    } else {
        playSomeState(_state);
    }
}

} // namespace game
