/*
 * Builds one row's band of snow with its arrow and plays it. made() fills the band once and leaves
 * it transparent; show() and hide() then fade the line as a whole. playAction() sets the flag that
 * shuts those two out, fades the snow alone and launches the arrow.
 */
#include "match3/specials/boosters/frozen/BoosterFrozenSnowFlowLine.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "engine/time/Clock.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/BoardArt.h"
#include "ui/effects/SafeBlendMode.h"

#include <algorithm>

namespace game {

namespace {

using namespace TesselAtlas;

constexpr BoosterFigure::Art ARROW{ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, SKELETON_BOOSTER_FROZEN_ARROW,
                                   "BoostrFrostArrowBodyShow", "BoostrFrostArrowBodyIdle"};
constexpr Point ARROW_PLACE{2.2 * CELL_WIDTH, -7};
constexpr double FADE_TIME = 0.5;
constexpr double ACTION_TIME = 0.2;

} // namespace

/// The snow drifts on across the gaps of the row; only its cells are bright.
void BoosterFrozenSnowFlowLine::made() {
    Sprite::made();
    setAlpha(0);
    add(_snow = make<Sprite>());
    _snow->setBlend(SafeBlendMode::ADD);
    // With columns 1, 2 and 5 the loop runs from 1 to 5: the drifting snow goes on all five, the
    // bright image only on 1, 2 and 5.
    for (int column = _columns.front(); column <= _columns.back(); ++column) {
        addSnow(make<ArmatureAnimation>(ATLAS_BOOSTER_FROZEN_AND_LIGHTNING, SKELETON_BOOSTER_FROZEN_SNOW_FLOW), column);
        if (std::binary_search(_columns.begin(), _columns.end(), column))
            addSnow(findImage("BoosterFrostSnowlight"), column);
    }
    add(_arrow = make<BoosterFigure>(ARROW));
    _arrow->setPosition(ARROW_PLACE);
}

void BoosterFrozenSnowFlowLine::dispose() {
    Log::n("[BoosterFrozenSnowFlowLine]", "Destroy - FrozenSnowLine");
    Sprite::dispose();
}

void BoosterFrozenSnowFlowLine::show() {
    if (_isAction)
        return;
    _arrow->playShow();
    fadeTo(1);
}

void BoosterFrozenSnowFlowLine::hide() {
    if (!_isAction)
        fadeTo(0)->onDone([this] { _arrow->stop(); });
}

void BoosterFrozenSnowFlowLine::playAction(double arrowDelayMs, OnComplete onComplete) {
    _isAction = true;
    // Fading the line itself would take the arrow with it, so only the snow fades. The completion
    // hangs on this fade of 0.2 s, not on the arrow's delay or flight.
    tween(_snow, ACTION_TIME)->to("alpha", 0)->onDone(std::move(onComplete))->owner(this);
    const auto shoot = [this] { _arrow->playAction("BoostrFrostArrowBodyAction"); };
    after(arrowDelayMs, shoot, this);
}

void BoosterFrozenSnowFlowLine::addSnow(Ref<DisplayObject> snow, int column) {
    if (!snow)
        return;
    snow->setWidth(CELL_WIDTH);
    snow->setHeight(CELL_WIDTH);
    snow->setX(column * CELL_WIDTH);
    _snow->add(snow);
}

Tween* BoosterFrozenSnowFlowLine::fadeTo(double alpha) {
    // Two fades must not pull at the same alpha. A show() during a hide() also drops the stop of
    // the arrow that was waiting for the fade's end.
    scheduler().removeTweens(this);
    return tween(this, FADE_TIME, "easeOut")->to("alpha", alpha)->owner(this);
}

} // namespace game
