#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The skin of a door button, around its origin. It idles until it is first pressed, and rests on the last frame of a
/// press. A new movement drops the callback of the one before.
class DoorButtonAnimation : public ArmatureAnimation {
public:
    explicit DoorButtonAnimation(int color);
    /// Of the still picture of a button.
    static std::string pictureName(int color);

    void play() override;
    /// A hit that counts.
    void playPress1(OnComplete onComplete = {});
    /// Its doors have opened.
    void playPress2(OnComplete onComplete = {});
    /// Removes itself at the end.
    void playVanish(OnComplete onComplete = {});
    const std::string& state() const { return _state; }

private:
    void playOnce(const char* movement, OnComplete onComplete);
};

} // namespace game
