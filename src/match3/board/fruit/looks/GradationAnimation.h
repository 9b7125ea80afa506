#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The shine of a piece with a bonus counter: silver for 1, gold for 2. It plays once and rests on its first frame.
class GradationAnimation : public SequenseAnimation {
public:
    GradationAnimation(int color, int bonus, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;
    void onCompeteHandler() override;
};

} // namespace game
