#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A freed treasure rises and shines. It then calls back and stays on its last pose, to be carried away.
class JewelWonAnimation : public ArmatureAnimation {
public:
    explicit JewelWonAnimation(OnComplete onComplete);

    void play() override;
};

} // namespace game
