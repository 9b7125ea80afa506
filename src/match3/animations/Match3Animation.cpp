/*
 * Shows a half-transparent, additive flash in the colour of a piece, green for a code that is no
 * colour, and leaves its layer at the end if nobody waits for it.
 */
#include "match3/animations/Match3Animation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/animations/ColorWords.h"
#include "ui/effects/SafeBlendMode.h"

namespace game {

Match3Animation::Match3Animation(int, int color, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::FOLDER_MATCH3, colorWord(color, COLOR_GREEN) + "Match") {
    _fps = AnimationConstants::FPS_MATCH3;
    _onComplete = std::move(onComplete);
}

void Match3Animation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip(AnimationConstants::SCALE_MATCH3);
    _clip->setBlend(SafeBlendMode::ADD);
    _clip->setAlpha(0.5);
}

void Match3Animation::onCompeteHandler() {
    // Asked before the base handler runs, since the callback need not be there afterwards.
    const bool awaited = static_cast<bool>(_onComplete);
    SequenseAnimation::onCompeteHandler();
    if (!awaited)
        release();
}

} // namespace game
