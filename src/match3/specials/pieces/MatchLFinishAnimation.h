#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// One beam of an exploding cross piece. It points up from its far end, and stretches across the board as it plays.
class MatchLFinishAnimationPart : public SequenseAnimation {
public:
    MatchLFinishAnimationPart(int color, OnComplete onComplete);

private:
    void made() override;
    void addToStageHandler() override;
};

/// The light of an exploding cross piece: four beams around its origin. It removes itself when they have played.
class MatchLFinishAnimation : public Sprite {
public:
    explicit MatchLFinishAnimation(int color, OnComplete onComplete = {});

private:
    void made() override;
    void onBeamDone();

    int _color;
    int _beamsDone = 0;
    OnComplete _onComplete;
};

} // namespace game
