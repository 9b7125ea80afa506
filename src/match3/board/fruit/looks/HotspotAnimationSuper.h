#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The endless glow of a super piece.
class HotspotAnimationSuper : public ArmatureAnimation {
public:
    explicit HotspotAnimationSuper(int color);

protected:
    void addToStageHandler() override;
};

} // namespace game
