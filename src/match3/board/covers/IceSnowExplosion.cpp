#include "match3/board/covers/IceSnowExplosion.h"

#include "assets/TesselAtlas.h"

namespace game {

IceSnowExplosion::IceSnowExplosion(int level)
    : ArmatureAnimation(TesselAtlas::ATLAS_FROST_VINE, TesselAtlas::SKELETON_ICE_SNOW_EXPLOSION,
                        level == 1 ? "ice_explosion_one" : "ice_explosion_two") {
    _animationId = _armatureId;
    _repeat = 1;
}

void IceSnowExplosion::addToStageHandler() {
    ArmatureAnimation::addToStageHandler();
    armatureClip->centerPivot();
}

} // namespace game
