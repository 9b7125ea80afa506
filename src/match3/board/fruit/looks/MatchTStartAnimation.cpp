/*
 * Plays a T-shaped flash once, scaled and turned by the caller's angle in radians. It uses the
 * same skeleton as the finishing explosion but another animation in it, and keeps the clip's own
 * pivot for the turn.
 */
#include "match3/board/fruit/looks/MatchTStartAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

MatchTStartAnimation::MatchTStartAnimation(int color, double angleRad, OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS, colorWord(color, COLOR_GREEN) + "MatchT",
                        colorWord(color, COLOR_GREEN) + "MatchTStart"),
      _angleRad(angleRad) {
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

void MatchTStartAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_MATCH_T);
    armatureClip->setRotation(_angleRad);
}

} // namespace game
