#pragma once

#include "level/witch/WitchGameAnimation.h"
#include "ui/controls/BaseControl.h"

namespace game {

/// The place of the assistant witch beside a running level. Towards the end of the limit she offers a booster,
/// until the player has taken one.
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
    WitchGameAnimation* getAnimation() const { return _animation; } ///< nothing here calls it
    void cleanAnimation();
    double innerWidth() const { return _inner->width(); } ///< nothing here calls it

private:
    void initialize() override;
    void setWitchAnimationSpell();

    Ref<Sprite> _inner = make<Sprite>();
    Ref<WitchGameAnimation> _animation;
};

} // namespace game
