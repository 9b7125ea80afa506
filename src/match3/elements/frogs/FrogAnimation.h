#pragma once

#include "match3/screen/GoalFlights.h"
#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The skin of a frog. It rests, jumps once when told to, and on its escape turns on its side and hops until it is
/// stopped. It never removes itself.
class FrogAnimation : public ArmatureAnimation {
public:
    /// Of one jump, in seconds.
    static constexpr double DURATION = GoalFlights::HOP_TIME;

    explicit FrogAnimation(int color);

    void play() override;
    void jump();
    /// `onTurned` comes when the frog lies on its side, after the same time with art and without.
    void startAnimationLose(OnComplete onTurned);
    /// It freezes as it is.
    void stopAnimation();

    const std::string& state() const { return _state; }
    Sprite* clip() const { return armatureClip; }

protected:
    void addToStageHandler() override;
    void onAnimationComplete() override;

private:
    void playOnce(const char* movement);

    bool _escaping = false;
};

} // namespace game
