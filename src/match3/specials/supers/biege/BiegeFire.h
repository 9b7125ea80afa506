#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The endless fire in which a beige piece burns on one of the boss's weapons.
class BiegeFire : public SequenseAnimation {
public:
    BiegeFire() : SequenseAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, TesselAtlas::BIEGE_5_ANIMATION_SHORT) {
        _repeat = 0;
    }
};

} // namespace game
