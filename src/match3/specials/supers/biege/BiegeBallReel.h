#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The endless flame inside a `BiegeBall`. Its head points down.
class BiegeBallReel : public SequenseAnimation {
public:
    BiegeBallReel() : SequenseAnimation(TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45, "Biege5Animation") { _repeat = 0; }
};

} // namespace game
