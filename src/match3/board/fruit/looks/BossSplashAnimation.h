#pragma once

#include "assets/TesselAtlas.h"
#include "engine/formats/Value.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The burst of the boss's spell on the element that it strikes. It plays once, where it was put.
class BossSplashAnimation : public ArmatureAnimation {
public:
    explicit BossSplashAnimation(OnComplete onComplete = {})
        : ArmatureAnimation(TesselAtlas::ATLAS_BOSS_SPLASH_ANIMATION, TesselAtlas::SKELETON_BOSS_SPLASH,
                            "RX_ANIM_MAGIK_SPLASH") {
        _repeat = 1;
        _frameRate = 60;
        _onComplete = std::move(onComplete);
    }

protected:
    void made() override {
        changeRate(getConfig(_skeletonId));
        construct();
    }
};

} // namespace game
