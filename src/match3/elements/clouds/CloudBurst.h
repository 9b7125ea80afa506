#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A cloud flying apart around the origin. It plays once when it reaches the stage, and removes itself.
class CloudBurst : public ArmatureAnimation {
public:
    void play() override { jumpAndPlay(_movement); }

protected:
    /// `art` names both the atlas and the skeleton.
    CloudBurst(const char* art, std::string armatureId, std::string movement)
        : ArmatureAnimation(art, art, std::move(armatureId)), _movement(std::move(movement)) {
        _repeat = 1;
    }

    void addToStageHandler() override {
        ArmatureAnimation::addToStageHandler();
        armatureClip->centerPivot();
    }

private:
    std::string _movement;
};

} // namespace game
