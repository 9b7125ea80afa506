#include "match3/board/covers/MagicExplosionAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"
#include "match3/board/covers/DoorColorWords.h"

namespace game {

MagicExplosionAnimation::MagicExplosionAnimation(int color)
    : SequenseAnimation(TesselAtlas::ATLAS_MAGIC_BUTTONS_EXPLOSIONS_SPIRAL_FLY,
                        "QF_FX_explosion_" + doorColorWord(color) + "00") {
    _fps = AnimationConstants::FPS_MAIN;
}

void MagicExplosionAnimation::addToStageHandler() {
    SequenseAnimation::addToStageHandler();
    centerClip();
}

void MagicExplosionAnimation::onCompeteHandler() {
    SequenseAnimation::onCompeteHandler();
    dispose();
}

} // namespace game
