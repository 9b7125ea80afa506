#pragma once

#include "match3/elements/bombs/BombExplosionAnimation.h"

namespace game {

/// The skin of a timer bomb: it ticks endlessly.
class BombIdleAnimation : public ArmatureAnimation {
public:
    explicit BombIdleAnimation(int color);

    void play() override { jumpAndPlay(_state); }
    /// A new explosion of its colour, for the caller to show.
    Ref<BombExplosionAnimation> playExplosion() const;
    const std::string& state() const { return _state; }

protected:
    void addToStageHandler() override;
    void onAnimationComplete() override {}
};

} // namespace game
