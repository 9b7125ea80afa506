#pragma once

#include "match3/animations/Flourish.h"
#include "match3/specials/boosters/BoosterAnimationBase.h"

namespace game {

/// The lightning's presenter: a glow on each target as long as the player aims, then the bolts from the aimed cell to
/// the others.
class BoosterAnimationThunder : public BoosterAnimationBase {
public:
    BoosterAnimationThunder();
    static BoosterAnimationThunder& instance() { return shared<BoosterAnimationThunder>(); }

    void init() override;
    void startAnimateFocusCell(Slot slot) override { setCellFocus(slot); }
    void unHightlightAll() override { setCellFocus({}); }
    /// What a strike would hit now; nothing without a focus.
    std::vector<Slot> getSelectedCells() const;
    /// `onUse` comes with the strike, a second later; `onComplete` when the last bolt's explosion has ended.
    void startAnimateUseBooster(Slot target, std::function<void()> onUse, std::function<void()> onComplete);
    void destroy() override;

private:
    void setCellFocus(Slot slot);
    void strike();
    void sendBolt(Slot from, Slot to, double delay);
    void explode(Slot origin, Slot slot);
    void showCrackle(Slot slot);
    void endStrike();

    Slot _focus;
    Ref<Sprite> _lightHolder;
    SlotMap<Ref<Sprite>> _lights;
    std::vector<Ref<Flourish>> _crackles; ///< on the struck pieces
    int _boltsInFlight = 0;
    OnComplete _onComplete;
};

} // namespace game
