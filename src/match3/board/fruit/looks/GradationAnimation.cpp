/*
 * Picks the bottle's shine by joining the colour word and the metal into a sequence name, plays
 * it, then stops and reports.
 */
#include "match3/board/fruit/looks/GradationAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

namespace {

const char* metalOf(int bonus) {
    // Any other bonus adds nothing, leaving the bare colour word as the sequence name.
    return bonus == 1 ? "Silver" : bonus == 2 ? "Gold" : "";
}

} // namespace

GradationAnimation::GradationAnimation(int color, int bonus, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_BOTTLES_GRADATION, colorWord(color) + metalOf(bonus)) {
    _fps = AnimationConstants::FPS_HOTSPOT_GRADATION;
    _onComplete = std::move(onComplete);
}

void GradationAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_HOTSPOT_GRADATION);
}

void GradationAnimation::onCompeteHandler() {
    stop();
    _onComplete();
}

} // namespace game
