#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A skeletal effect of a super that plays one movement once, centred on its origin, and removes itself.
class SuperArmature : public ArmatureAnimation {
public:
    /// No names mean the skeleton's first armature and its first movement.
    explicit SuperArmature(std::string skeletonId, std::string armatureId = {}, std::string movement = {},
                           double clipScale = 1, OnComplete onComplete = {});
    void play() override;

protected:
    void addToStageHandler() override;

private:
    std::string _movement;
    double _clipScale;
};

} // namespace game
