/*
 * Plays the endless glow of a line piece from frames chosen by colour. One set of frames serves
 * both directions: RANK_4V gets a quarter turn once the clip is on the stage, other ranks none.
 */
#include "match3/board/fruit/looks/HotspotAnimation4HV.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

HotspotAnimation4HV::HotspotAnimation4HV(int rank, int color, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, colorWord(color) + "Match4Anim"), _rank(rank) {
    _fps = AnimationConstants::FPS_HOTSPOT_4HV;
    _repeat = 0;
    _onComplete = std::move(onComplete);
}

void HotspotAnimation4HV::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_HOTSPOT_4HV);
    if (_rank == RANK_4V)
        _clip->setRotation(PI / 2);
}

} // namespace game
