#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// Three puffs of steam over a glowing bottle.
class SmokeAnimation : public SequenseAnimation {
public:
    explicit SmokeAnimation(int color, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;
};

} // namespace game
