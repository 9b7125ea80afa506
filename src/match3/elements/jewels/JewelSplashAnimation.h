#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The dust and chips of a hit on a stone. It removes itself.
class JewelSplashAnimation : public ArmatureAnimation {
public:
    JewelSplashAnimation();

    void play() override;

private:
    void addToStageHandler() override;
};

} // namespace game
