#pragma once

#include "match3/specials/supers/SuperArmature.h"

namespace game {

/// The burst of a red droplet.
class RedExplosionAnimation : public SuperArmature {
public:
    explicit RedExplosionAnimation(OnComplete onComplete)
        : SuperArmature(TesselAtlas::SKELETON_RED5_EXPLOSION, "Red5Explosion", "Red5ActionBubbleAnimation", SCALE,
                        std::move(onComplete)) {}

private:
    static constexpr double SCALE = 0.6;
};

} // namespace game
