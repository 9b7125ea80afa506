#pragma once

#include "match3/specials/supers/SuperArmature.h"

namespace game {

/// The lightning under a piece that a violet comet has struck.
class Purple5AddLightings : public SuperArmature {
public:
    explicit Purple5AddLightings(OnComplete onComplete = {})
        : SuperArmature(TesselAtlas::SKELETON_SUPER_PURPPLE_LIGHT, "Purpple5LightAnimation", "Purpple5Light", 1,
                        std::move(onComplete)) {}
};

} // namespace game
