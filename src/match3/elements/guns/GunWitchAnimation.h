#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The body of a witch gun. It points up, and idles until it is told otherwise.
class GunWitchAnimation : public ArmatureAnimation {
public:
    GunWitchAnimation();

    void play() override;
    /// The shot, after which it idles again.
    void show();
    /// It withers, and calls back when nothing is left.
    void vanish(OnComplete onGone);

private:
    void addToStageHandler() override;
    void onAnimationComplete() override;
};

} // namespace game
