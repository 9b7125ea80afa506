#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/ArmatureAnimation.h"
#include "ui/effects/PivotPoint.h"

namespace game {

/// A timer bomb goes off. It plays once and disposes itself; until then it counts as a running explosion.
class BombExplosionAnimation : public ArmatureAnimation {
public:
    BombExplosionAnimation(std::string armatureId, std::string movement)
        : ArmatureAnimation(TesselAtlas::ATLAS_BOMBS, TesselAtlas::ATLAS_BOMBS, std::move(armatureId)) {
        _state = std::move(movement);
        _repeat = 1;
    }

    void play() override { playSomeState(_state); }
    const std::string& state() const { return _state; }

protected:
    void addToStageHandler() override {
        ArmatureAnimation::addToStageHandler();
        PivotPoint::center(armatureClip);
    }
};

} // namespace game
