#include "match3/elements/jewels/JewelWonAnimation.h"

#include "assets/TesselAtlas.h"

namespace game {

JewelWonAnimation::JewelWonAnimation(OnComplete onComplete)
    : ArmatureAnimation(TesselAtlas::ATLAS_JEWEL, TesselAtlas::ATLAS_JEWEL, "AnimTreasure") {
    _wantRemove = false;
    _onComplete = std::move(onComplete);
}

void JewelWonAnimation::play() {
    playSomeState("Show");
}

} // namespace game
