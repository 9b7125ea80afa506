#pragma once

#include "level/witch/WitchGameAnimation.h"
#include "ui/controls/BaseControl.h"

namespace game {

/// The place of the assistant witch beside a running level. She offers a booster when the player runs short of moves or
/// seconds, until one of her offers was taken.
///
/// The level screen does not create her. Whoever does loads her atlas and the tutorial's; she follows the level by
/// herself.
class WitchContainer : public BaseControl {
public:
    static constexpr int MIN_COUNT_STEPS_SPELL = 5;
    static constexpr int MIN_COUNT_SEC_SPELL = 15;

    using BaseControl::BaseControl;

    /// Nothing for the state that she is in, so she keeps her offer. She takes touches only in her spell.
    void setAnimation(WitchGameAnimation::State state);
    WitchGameAnimation* getAnimation() const { return _animation; } ///< no caller yet
    void cleanAnimation();
    double innerWidth() const { return _inner->width(); } ///< no caller yet

private:
    void initialize() override;
    void setWitchAnimationSpell();

    Ref<Sprite> _inner = make<Sprite>();
    Ref<WitchGameAnimation> _animation;
    bool wasUsedWitchBooster = false;
};

} // namespace game
