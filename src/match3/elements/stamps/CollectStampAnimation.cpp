/*
 * Supplies the collect flight with the stamp's settings, such as red smoke and two ghosts; the
 * target art is marked as lying outside the given atlas.
 */
#include "match3/elements/stamps/CollectStampAnimation.h"

#include "assets/TesselAtlas.h"

namespace game {

CollectStampAnimation::CollectStampAnimation(Point landingPoint, OnComplete onComplete)
    : CollectFlight({.atlas = TesselAtlas::ANIM_SUPER_BOTTLE_MATCH45,
                     .target = "StampTarget",
                     .targetInAtlas = false,
                     .smoke = "RedSmoke",
                     .noArtWarning = "No fly stamp animation",
                     .ghosts = 2},
                    landingPoint, std::move(onComplete)) {}

} // namespace game
