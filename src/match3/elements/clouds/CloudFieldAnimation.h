#pragma once

#include "assets/TesselAtlas.h"
#include "match3/elements/clouds/CloudBurst.h"

#include <algorithm>

namespace game {

/// A cloud loses a puff. Stage 1 is the hit on a full cloud, stage 3 the last one.
class CloudFieldAnimation : public CloudBurst {
public:
    explicit CloudFieldAnimation(int stage = 1)
        : CloudBurst(TesselAtlas::ATLAS_FIELD_CLOUDS_ANIM, "Animation" + cloudOf(stage), cloudOf(stage) + "Destroy") {}

private:
    static std::string cloudOf(int stage) {
        constexpr const char* CLOUDS[] = {"CloudOne", "CloudTwo", "CloudThree"};
        return CLOUDS[std::clamp(stage, 1, 3) - 1];
    }
};

} // namespace game
