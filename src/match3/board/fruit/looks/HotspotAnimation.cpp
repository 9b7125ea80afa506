/*
 * Builds a glow from frames chosen by colour, either endless or for a set number of runs. The
 * constructor only stores settings. Once on the stage, the clip is centred, smoke is added, a
 * shine follows for a positive bonus, and the fades begin.
 */
#include "match3/board/fruit/looks/HotspotAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"
#include "match3/board/fruit/looks/GradationAnimation.h"
#include "match3/board/fruit/looks/SmokeAnimation.h"

#include <algorithm>

namespace game {

namespace {

constexpr double FADE_SECONDS = 0.5;

} // namespace

HotspotAnimation::HotspotAnimation(int color, int bonus, int repeat, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_BOTTLES_SMOKE, colorWord(color) + "Body"), _color(color), _bonus(bonus) {
    _fps = AnimationConstants::FPS_HOTSPOT_BULB;
    _repeat = repeat;
    _onComplete = std::move(onComplete);
}

void HotspotAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_HOTSPOT_BULB);
    add(make<SmokeAnimation>(_color));
    if (_bonus > 0)
        add(make<GradationAnimation>(_color, _bonus));
    fadeInAndOut();
}

void HotspotAnimation::fadeInAndOut() {
    setAlpha(0);
    tween(this, FADE_SECONDS, "easeOut")->to("alpha", 1)->owner(_clip);
    if (_repeat <= 0)
        return;
    // The fade-out is timed to end with the last run: a clip of 1.5 s played twice waits 3 - 0.5 =
    // 2.5 s. A run shorter than the fade gives no delay.
    const double untilFadeOut = std::max(0.0, _clip->duration() * _repeat - FADE_SECONDS);
    tween(this, FADE_SECONDS, "easeOut")->to("alpha", 0)->delay(untilFadeOut)->owner(_clip);
}

} // namespace game
