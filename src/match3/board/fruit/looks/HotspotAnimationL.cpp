/*
 * Plays an endless glow from the frames named by the colour's word and "L". The constructor sets
 * speed, looping and callback, and the clip is centred and scaled after the base stage handler.
 */
#include "match3/board/fruit/looks/HotspotAnimationL.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

HotspotAnimationL::HotspotAnimationL(int color, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS, colorWord(color) + "L") {
    _fps = AnimationConstants::FPS_HOTSPOT_L;
    _repeat = 0;
    _onComplete = std::move(onComplete);
}

void HotspotAnimationL::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_HOTSPOT_L);
}

} // namespace game
