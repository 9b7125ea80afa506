#include "match3/board/covers/CollectVineAnimation.h"

#include "assets/TesselAtlas.h"
#include "rules/FruitConstants.h"

namespace game {

CollectVineAnimation::CollectVineAnimation(Point landingPoint, OnComplete onComplete)
    : CollectFlight({.atlas = TesselAtlas::ATLAS_FROST_VINE,
                     .target = "flower_for_target",
                     .smoke = "GreenSmoke",
                     .noArtWarning = "No fly vine animation",
                     .start = {0, HALF_CELL},
                     .ghosts = 2},
                    landingPoint, std::move(onComplete)) {}

} // namespace game
