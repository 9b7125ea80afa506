#pragma once

#include "ui/animation/ArmatureAnimation.h"

#include <optional>

namespace game {

/// The comet that a piece of a line of five sends to the new super piece.
class Match5Animation : public ArmatureAnimation {
public:
    /// `targetPoint` is on the layer that the animation is put on.
    Match5Animation(int color, std::optional<Point> targetPoint, OnComplete onComplete = {});

protected:
    void addToStageHandler() override;

private:
    std::optional<Point> _targetPoint;
};

} // namespace game
