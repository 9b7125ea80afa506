#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The body of a witch gun. It points up, and idles until it is told otherwise.
class GunWitchAnimation : public ArmatureAnimation {
public:
    GunWitchAnimation();

    void play() override { jumpIfBuilt("gun_idle"); }
    /// The shot.
    void show() { jumpIfBuilt("gun_shot"); }
    /// It withers, and calls back when nothing is left.
    void vanish(OnComplete onGone);

private:
    void addToStageHandler() override;
    void onAnimationComplete() override { std::exchange(_onComplete, {})(); }
    void jumpIfBuilt(const std::string& movement);
};

} // namespace game
