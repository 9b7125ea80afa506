/*
 * Draws the light of an exploding cross as four copies of one beam. MatchLFinishAnimation builds
 * four holders, turned by 0, 90, 180 and 270 degrees, and puts a part in each. A part places and
 * stretches itself once it is on the stage, and reports its end to onBeamDone(), where the fourth
 * report removes the whole light and calls its callback.
 */
#include "match3/specials/pieces/MatchLFinishAnimation.h"

#include "assets/TesselAtlas.h"
#include "core/log/Log.h"
#include "engine/animation/FrameClip.h"
#include "engine/tween/Scheduler.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"
#include "rules/FruitConstants.h"

#include <algorithm>

namespace game {

namespace {

constexpr int PARTS = 4;
constexpr double CLIP_SCALE = 2;
constexpr double FULL_LENGTH = 3000;

} // namespace

MatchLFinishAnimationPart::MatchLFinishAnimationPart(int color, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_MATCH_L, colorWord(color, COLOR_GREEN) + "LLighting") {
    _fps = AnimationConstants::FPS_EXPLOSION_L;
    _onComplete = std::move(onComplete);
}

void MatchLFinishAnimationPart::made() {
    construct();
    if (!_clip)
        Log::w("MatchLFinishAnimationPart not created. Skip");
}

void MatchLFinishAnimationPart::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    _clip->setScale(CLIP_SCALE);
    // It begins at the far edge of the cross's cell, and grows from its tip back through that cell.
    const double length = _clip->height();
    setPosition(-CELL_WIDTH, HALF_CELL - length);
    // Stretches for as long as the clip plays. A length of 600 grows 3000 / 600 = 5 times, while
    // one above 3000 stays at 1 instead of shrinking.
    tween(this, _clip->duration(), "easeOut")->to("scaleY", std::max(1.0, FULL_LENGTH / length))->owner(this);
}

MatchLFinishAnimation::MatchLFinishAnimation(int color, OnComplete onComplete)
    : _color(color), _onComplete(std::move(onComplete)) {}

void MatchLFinishAnimation::made() {
    Sprite::made();
    for (int quarter = 0; quarter < PARTS; ++quarter) {
        const auto arm = make<Sprite>();
        // The turn is given to the holder, because the part sets its own position and scaleY as if
        // it pointed up.
        arm->setRotation(quarter * PI / 2);
        arm->add(make<MatchLFinishAnimationPart>(_color, OnComplete([this] { onBeamDone(); }, this)));
        add(arm);
    }
}

void MatchLFinishAnimation::onBeamDone() {
    // The first three reports only raise the count.
    if (++_beamsDone < PARTS)
        return;
    dispose();
    _onComplete();
}

} // namespace game
