#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The explosion of a T piece, with a last glimpse of the piece on top.
class MatchTFinishAnimation : public ArmatureAnimation {
public:
    explicit MatchTFinishAnimation(int color, OnComplete onComplete = {});

protected:
    void made() override;
    void addToStageHandler() override;
};

} // namespace game
