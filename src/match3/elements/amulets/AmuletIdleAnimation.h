#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// An amulet shows itself off, once, in place of its still picture. It removes itself and then calls back.
class AmuletIdleAnimation : public ArmatureAnimation {
public:
    /// A gradation outside 1 to 3 plays nothing.
    explicit AmuletIdleAnimation(int gradation, OnComplete onComplete = {});

    void play() override { playIdle(); }
    void playIdle();

private:
    void addToStageHandler() override;

    int _gradation;
};

} // namespace game
