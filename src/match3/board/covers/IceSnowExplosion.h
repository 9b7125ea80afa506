#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A puff of snow from breaking ice, centred on its origin. It removes itself. No ice shows it at present.
class IceSnowExplosion : public ArmatureAnimation {
public:
    /// `level`: the layer of ice that breaks, 1 or 2.
    explicit IceSnowExplosion(int level = 2);

protected:
    void addToStageHandler() override;
};

} // namespace game
