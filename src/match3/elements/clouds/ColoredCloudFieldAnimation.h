#pragma once

#include "assets/TesselAtlas.h"
#include "match3/elements/clouds/CloudBurst.h"

namespace game {

/// The end of a coloured cloud, by the name of its picture.
class ColoredCloudFieldAnimation : public CloudBurst {
public:
    explicit ColoredCloudFieldAnimation(const std::string& icon)
        : CloudBurst(TesselAtlas::ATLAS_CLOUD_COLORED, "Anim" + icon, "Active") {}
};

} // namespace game
