/*
 * Plays the colour's "Smoke" frames three times, with a speed and scale of their own.
 * HotspotAnimation adds it without a callback, so nothing there waits for its end.
 */
#include "match3/board/fruit/looks/SmokeAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

SmokeAnimation::SmokeAnimation(int color, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_BOTTLES_SMOKE, colorWord(color) + "Smoke") {
    _fps = AnimationConstants::FPS_HOTSPOT_SMOKE;
    _repeat = 3;
    _onComplete = std::move(onComplete);
}

void SmokeAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_HOTSPOT_SMOKE);
}

} // namespace game
