#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The spiral that swirls under a used-up door button. It removes itself, then calls back.
class MagicSpiralSequense : public ArmatureAnimation {
public:
    explicit MagicSpiralSequense(int color, OnComplete onComplete = {});
};

} // namespace game
