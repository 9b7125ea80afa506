#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The icon of the cloud goal: it idles, and reacts once whenever it is told that its count has changed.
class CloudTargetAnimation : public ArmatureAnimation {
public:
    CloudTargetAnimation();

    void play() override { playIdle(); }
    void playIdle() { playSomeState(_idle, 0); }
    /// From its start, also while it reacts; only the last callback is called. Nothing without its art.
    void playTarget(OnComplete onComplete = {});
    bool isIdle() const { return _state == _idle; }

protected:
    CloudTargetAnimation(const char* art, const char* armatureId, const char* idle, const char* reaction);
    void onAnimationComplete() override;

private:
    const char* _idle;
    const char* _reaction;
    OnComplete _onReacted;
};

class ColoredCloudTargetAnimation : public CloudTargetAnimation {
public:
    ColoredCloudTargetAnimation();
};

} // namespace game
