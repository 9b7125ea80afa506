#pragma once

#include "assets/TesselAtlas.h"
#include "match3/animations/StagedSkin.h"

namespace game {

/// Lies over the icon of the spirit goal. It splashes when it is first shown, and again at every `play`.
class SpiritSplashAnimation : public StagedSkin {
public:
    SpiritSplashAnimation() : StagedSkin(TesselAtlas::ATLAS_SPIRIT, "AnimElementSpiritWhiteSplash", "action", {}) {}
};

} // namespace game
