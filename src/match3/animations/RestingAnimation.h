#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// A skin that stays for as long as its element: it shows up, and then idles again and again with a rest in between.
/// The middle of its first pose lies on the origin.
class RestingAnimation : public ArmatureAnimation {
public:
    static constexpr const char* SHOW = "Show";
    static constexpr const char* IDLE = "Idle";

    void play() override;
    /// Plays the movement once, now; a rest is broken off.
    void changeState(const std::string& movement);
    const std::string& state() const { return _state; }

protected:
    /// Atlas and skeleton have the name of the pack.
    RestingAnimation(const char* pack, const char* armatureId, const char* firstMovement);

    /// From the end of one idle to the start of the next.
    virtual double restMs() const = 0;
    void addToStageHandler() override;
    void onAnimationComplete() override;

private:
    int _restTimer = 0;
};

} // namespace game
