#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The meteor of a blue super. It falls on its origin, tells so and removes itself.
class BlueBall : public ArmatureAnimation {
public:
    static constexpr const char* BLUE_BALL_FELL_EVENT = "blueBallFell";

    BlueBall() : ArmatureAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::SKELETON_BLUE5_METEOR) {
        _repeat = 1;
    }

protected:
    void onAnimationComplete() override {
        emit(BLUE_BALL_FELL_EVENT);
        ArmatureAnimation::onAnimationComplete();
    }
};

} // namespace game
