#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The swirling fog of one cell, around its origin. It never ends by itself.
class FogAnimation : public ArmatureAnimation {
public:
    FogAnimation();

    void play() override;

protected:
    void addToStageHandler() override;
};

} // namespace game
