#pragma once

#include "assets/TesselAtlas.h"
#include "ui/animation/ArmatureAnimation.h"
#include "ui/effects/PivotPoint.h"

namespace game {

/// What is seen around a frog that escapes. Each of these plays once and removes itself.
class FrogEffect : public ArmatureAnimation {
public:
    const std::string& state() const { return _state; }
    void play() override { playSomeState(_state); }

protected:
    explicit FrogEffect(const char* armatureId, OnComplete onComplete = {})
        : ArmatureAnimation(TesselAtlas::ATLAS_FROGS, TesselAtlas::ATLAS_FROGS, armatureId) {
        _state = "Active";
        _repeat = 1;
        _onComplete = std::move(onComplete);
    }

    void addToStageHandler() override {
        ArmatureAnimation::addToStageHandler();
        PivotPoint::center(armatureClip);
    }
};

/// As it starts.
class FrogFlashAnimation : public FrogEffect {
public:
    FrogFlashAnimation() : FrogEffect("AnimFlash") {}
};

/// Behind it, when it has got away.
class VortexDarkAnimation : public FrogEffect {
public:
    explicit VortexDarkAnimation(OnComplete onLose) : FrogEffect("AnimVortexDark", std::move(onLose)) {}
};

/// In its place, when the player goes on.
class VortexLightAnimation : public FrogEffect {
public:
    VortexLightAnimation() : FrogEffect("AnimVortexLight") {}
};

} // namespace game
