#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The burst of a door's star mark or of a used-up button, centred on its origin. It removes itself.
class MagicExplosionAnimation : public SequenseAnimation {
public:
    explicit MagicExplosionAnimation(int color);

protected:
    void addToStageHandler() override;
    void onCompeteHandler() override;
};

} // namespace game
