#include "match3/elements/guns/VineWitchAnimation.h"

#include "assets/TesselAtlas.h"
#include "ui/effects/PivotPoint.h"

namespace game {

VineWitchAnimation::VineWitchAnimation()
    : ArmatureAnimation(TesselAtlas::ATLAS_WITCH_GUN, TesselAtlas::ATLAS_WITCH_GUN, "vine_effect") {}

void VineWitchAnimation::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    setTouchable(false);
    PivotPoint::center(armatureClip);
}

} // namespace game
