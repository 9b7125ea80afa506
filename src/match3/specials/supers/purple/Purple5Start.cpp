#include "match3/specials/supers/purple/Purple5Start.h"

#include "engine/time/Clock.h"
#include "match3/animations/AnimationConstants.h"

namespace game {

Purple5Start::Purple5Start(OnComplete onComplete)
    : SuperArmature(TesselAtlas::SKELETON_SUPER_PURPPLE_START, "Purpple5Start", "Purpple5Start",
                    AnimationConstants::SCALE_MAIN, std::move(onComplete)) {}

void Purple5Start::made() {
    SuperArmature::made();
    after(
        DURATION * 1000, [this] { onAnimationComplete(); }, this);
}

} // namespace game
