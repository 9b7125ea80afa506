#pragma once

#include "engine/base/Callback.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// An armature of "BuildAnimation", which is among the packs of the first world's map. It takes no touches.
class BuildAnimation : public ArmatureAnimation {
protected:
    BuildAnimation(std::string armatureId, int repeat);

private:
    Value getConfig(const std::string& name) override;
    Atlas* getAtlas(const std::string& name) override;
};

/// A hammer that strikes the point where it stands. Without its art it makes no stroke, and ends all the same.
class BuildHummerAnimation final : public BuildAnimation {
public:
    static constexpr double STRIKE_MS = 200; ///< after the start of its movement

    explicit BuildHummerAnimation(int strokes, Callback<> onStroke = {}, Callback<> onComplete = {});

    void play() override;

private:
    void addToStageHandler() override;
    void onAnimationComplete() override;

    Callback<> _onStroke;
    Callback<> _onLastStroke;
};

/// One puff.
class BuildDustAnimation final : public BuildAnimation {
public:
    BuildDustAnimation() : BuildAnimation("Dust_anim", 1) {}
};

} // namespace game
