#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The burst of a vine that has grown up. It removes itself, then calls back.
class IceVineExplosion : public ArmatureAnimation {
public:
    explicit IceVineExplosion(OnComplete onComplete = {})
        : ArmatureAnimation(TesselAtlas::ATLAS_FROST_VINE, TesselAtlas::SKELETON_ICE_VINE_EXPLOSION, "explosion_vine",
                            "explosion") {
        _repeat = 1;
        _onComplete = std::move(onComplete);
    }
};

} // namespace game
