#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The spell that gathers at the staff of the attacking boss. It plays once, over the figure.
class BossMagicAnimation : public ArmatureAnimation {
public:
    explicit BossMagicAnimation(OnComplete onComplete = {})
        : ArmatureAnimation(TesselAtlas::ATLAS_BOSS_MAGIC_ANIMATION, TesselAtlas::SKELETON_BOSS_MAGIC,
                            "RX_ANIM_WICH_MAGIK") {
        _repeat = 1;
        _onComplete = std::move(onComplete);
    }

protected:
    void addToStageHandler() override {
        ArmatureAnimation::addToStageHandler();
        setScale(SCALE);
    }

private:
    static constexpr double SCALE = 0.4;
};

} // namespace game
