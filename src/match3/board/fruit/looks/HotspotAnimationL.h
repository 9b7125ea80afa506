#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The endless glow of a cross piece.
class HotspotAnimationL : public SequenseAnimation {
public:
    explicit HotspotAnimationL(int color, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;
};

} // namespace game
