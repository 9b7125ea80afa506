#pragma once

#include "match3/specials/boosters/BoosterAnimationBase.h"
#include "match3/specials/boosters/BoosterFocus.h"
#include "match3/specials/boosters/fireball/BoosterFireballCursorFX.h"

namespace game {

/// The fireball's presenter. The aimed element grows, and after half a second it glows and trembles with the heat.
class BoosterAnimationFireball : public BoosterAnimationBase {
public:
    BoosterAnimationFireball();
    static BoosterAnimationFireball& instance() { return shared<BoosterAnimationFireball>(); }

    void startAnimateCursor(FieldCursor& cursor) override;
    void startAnimateFocusCell(Slot slot) override;
    void unHightlightAll() override;
    /// `onComplete` comes when the ball has struck. The focus stays until it is cleared.
    void startAnimateUseBooster(Slot target, std::function<void()> onComplete);
    void destroy() override;

private:
    void startHeating(Slot slot);
    void stopHeating();
    void jitter();
    double drawShift();

    BoosterFocus _focus;
    Ref<BoosterFireballCursorFX> _trail;
    Ref<Object> _heating; ///< owns the wait for the heat, and the jitter
    Fruit* _heatingFruit = nullptr;
    int _prevShiftIndex = -1;
};

} // namespace game
