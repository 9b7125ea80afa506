/*
 * Plays the explosion of a T piece once, while an icon of that piece swells over it for a moment
 * and then disposes of itself.
 */
#include "match3/board/fruit/looks/MatchTFinishAnimation.h"

#include "assets/TesselAtlas.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"
#include "match3/board/fruit/Fruit.h"

namespace game {

namespace {

constexpr double ICON_SCALE = 1.2;
constexpr double ICON_SECONDS = 0.1;

} // namespace

MatchTFinishAnimation::MatchTFinishAnimation(int color, OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ATLAS_BOTTLES_L_T_COLLECTED_NUMBERS, colorWord(color, COLOR_GREEN) + "MatchT",
                        colorWord(color, COLOR_GREEN) + "MatchTFinish") {
    // The icon's type is the rank plus the colour, so a value that is no colour is replaced before
    // it enters that sum.
    _colorFix = isColor(color) ? color : COLOR_GREEN;
    _repeat = 1;
    _onComplete = std::move(onComplete);
}

void MatchTFinishAnimation::made() {
    // The explosion is built first, so that the icon is added after it and lies on top.
    construct();
    const Ref<Sprite> icon = Fruit::getFullIcon(RANK_T + _colorFix);
    icon->centerPivot();
    icon->setPosition(0, 0);
    add(icon);
    tween(icon, ICON_SECONDS)->to("scale", ICON_SCALE)->onDone([shown = icon.get()] { shown->dispose(); })->owner(icon);
}

void MatchTFinishAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->setScale(AnimationConstants::SCALE_MATCH_T);
}

} // namespace game
