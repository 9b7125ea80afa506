#pragma once

#include "assets/TesselAtlas.h"
#include "match3/animations/RestingAnimation.h"

namespace game {

/// The cracked stone in which its treasure shows.
class JewelAnimation : public RestingAnimation {
public:
    JewelAnimation() : RestingAnimation(TesselAtlas::ATLAS_JEWEL, "AnimStoneTreasure", SHOW) {}

private:
    static constexpr double REST_MS = 3000;

    double restMs() const override { return REST_MS; }
};

} // namespace game
