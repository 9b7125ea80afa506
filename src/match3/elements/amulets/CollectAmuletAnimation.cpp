/*
 * Supplies the art and scales of the amulet's flight, while the flight itself is left to the base
 * class.
 */
#include "match3/elements/amulets/CollectAmuletAnimation.h"

#include "assets/TesselAtlas.h"
#include "match3/elements/amulets/GoldAmulet.h"

namespace game {

// The target is the picture of the third gradation, which the goal also uses as its icon, so the
// amulet keeps its look.
CollectAmuletAnimation::CollectAmuletAnimation(Point landingPoint, OnComplete onComplete)
    : CollectFlight({.atlas = TesselAtlas::ATLAS_AMULET_ANIMATION,
                     .target = GoldAmulet::TEXTURE_3,
                     .targetInAtlas = false,
                     .smoke = "GoldParticle",
                     .noArtWarning = "[CollectAmuletAnimation] No fly amulet animation",
                     .scales = {0.2, 1.5, 1, 1.5, 0.9, 0.7}},
                    landingPoint, std::move(onComplete)) {}

} // namespace game
