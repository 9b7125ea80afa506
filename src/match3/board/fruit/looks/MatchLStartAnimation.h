#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The flash in the shape of an L, at the corner of an L match.
class MatchLStartAnimation : public ArmatureAnimation {
public:
    explicit MatchLStartAnimation(int color, double angleRad = 0, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;

private:
    double _angleRad;
};

} // namespace game
