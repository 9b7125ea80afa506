#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The vine that a witch gun spits. It points up; the gun moves it and takes it away.
class VineWitchAnimation : public ArmatureAnimation {
public:
    VineWitchAnimation();

    void play() override { jumpAndPlay("vine_anim"); }

private:
    void addToStageHandler() override;
};

} // namespace game
