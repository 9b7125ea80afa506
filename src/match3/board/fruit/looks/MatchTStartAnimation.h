#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The flash in the shape of a T, at the joint of a T match.
class MatchTStartAnimation : public ArmatureAnimation {
public:
    explicit MatchTStartAnimation(int color, double angleRad = 0, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;

private:
    double _angleRad;
};

} // namespace game
