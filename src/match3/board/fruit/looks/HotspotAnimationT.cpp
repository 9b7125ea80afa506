/*
 * Plays the "MatchT2" frames as an endless glow and prepares the "MatchT1" picture as a separate
 * still light. That light is not added here; its user fetches it with getBackLight() and places
 * it.
 */
#include "match3/board/fruit/looks/HotspotAnimationT.h"

#include "assets/TesselAssets.h"
#include "core/log/Log.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"

namespace game {

HotspotAnimationT::HotspotAnimationT(int color, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS, colorWord(color) + "MatchT2"),
      _prefix(colorWord(color) + "Match") {
    _fps = AnimationConstants::FPS_HOTSPOT_T;
    _repeat = 0;
    _onComplete = std::move(onComplete);
}

void HotspotAnimationT::made() {
    const Atlas* atlas = TesselAssets::instance().getAtlas(_atlasName);
    // A missing atlas or picture is only logged: the glow is still built, and getBackLight() then
    // returns null.
    if (Ref<Texture> light = atlas ? atlas->get(_prefix + "T1") : nullptr) {
        _backLight = make<Image>(std::move(light));
        _backLight->centerPivot();
    } else {
        Log::e("[HotspotAnimationT]::HotspotAnimationT - not created. Skip, _backLight=null", "prefix=" + _prefix);
    }
    construct();
}

void HotspotAnimationT::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_HOTSPOT_T);
}

} // namespace game
