#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The light along a line of four. It lies horizontally: the creator gives it a quarter turn for a vertical line.
class Match4Animation : public ArmatureAnimation {
public:
    /// `direction` is a unit step along the line, such as (0, -1).
    Match4Animation(int color, Point direction, OnComplete onComplete = {}, std::string animationId = {});

protected:
    /// Empty, which means the skeleton's first, for a code that is no colour.
    static std::string calcArmature(int color);
    void addToStageHandler() override;

private:
    Point _direction;
};

} // namespace game
