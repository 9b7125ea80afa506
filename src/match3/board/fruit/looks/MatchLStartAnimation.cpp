/*
 * Plays an L-shaped flash once, scaled and turned by the caller's angle in radians. The pivot is
 * not centred here, so the clip turns about the one it already has, which must suit the corner of
 * the match.
 */
#include "match3/board/fruit/looks/MatchLStartAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

MatchLStartAnimation::MatchLStartAnimation(int color, double angleRad, OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS, colorWord(color, COLOR_GREEN) + "MatchLStart",
                        colorWord(color, COLOR_GREEN) + "MatchLStart"),
      _angleRad(angleRad) {
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

void MatchLStartAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_MATCH_L);
    armatureClip->setRotation(_angleRad);
}

} // namespace game
