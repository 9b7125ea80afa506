#include "match3/board/covers/GridAnimationSequense.h"

#include "assets/TesselAtlas.h"
#include "match3/animations/AnimationConstants.h"

namespace game {

GridAnimationSequense::GridAnimationSequense(int frameSet, OnComplete onComplete)
    : SequenseAnimation(TesselAtlas::ATLAS_GRID_ANIM, "GridAnimation" + std::to_string(frameSet)) {
    _fps = AnimationConstants::FPS_MAIN;
    _onComplete = std::move(onComplete);
}

} // namespace game
