#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The boss's spell as it comes down on a cell. It plays once, with the middle of its bottom edge where it was put.
class BossSpellAnimation : public ArmatureAnimation {
public:
    explicit BossSpellAnimation(OnComplete onComplete = {})
        : ArmatureAnimation(TesselAtlas::ATLAS_BOSS_SPELL_ANIMATION, TesselAtlas::SKELETON_BOSS_SPELL,
                            "RX_ANIM_WICH_SPELL") {
        _repeat = 1;
        _onComplete = std::move(onComplete);
    }

protected:
    void addToStageHandler() override {
        ArmatureAnimation::addToStageHandler();
        const Rect shape = boundsIn(this);
        setPivot(shape.center().x, shape.y + shape.height);
    }
};

} // namespace game
