#pragma once

#include "match3/specials/boosters/BoosterAnimationBase.h"
#include "match3/specials/boosters/BoosterFocus.h"
#include "match3/specials/boosters/tornado/BoosterTornadoFieldTornadoAnimation.h"

namespace game {

/// The tornado's presenter, which also makes the swap on the board: each chosen element is lifted out of its cell, the
/// two tornadoes pass each other, and each sets its element down in the other's cell.
class BoosterAnimationTornado : public BoosterAnimationBase {
public:
    BoosterAnimationTornado();
    static BoosterAnimationTornado& instance() { return shared<BoosterAnimationTornado>(); }

    void startAnimateCursor(FieldCursor& cursor) override;
    void startAnimateFocusCell(Slot slot) override;
    void unHightlightAll() override { _focus.clear(); }

    // The two choices.
    /// When `onLifted` comes, the cell is empty.
    void startAnimateUseBooster1(Slot first, std::function<void()> onLifted);
    /// When `onSwap` comes, both elements stand in their new cells.
    void startAnimateUseBooster(Slot second, std::function<void()> onSwap);

    /// An element that is still in the air goes back into its own cell.
    void destroy() override;

private:
    struct Tornado {
        Ref<BoosterTornadoFieldTornadoAnimation> figure;
        Slot from;
    };

    void playSoundIn(double seconds);
    Tornado lift(Slot slot);
    void fly(const Tornado& tornado, Slot to, std::function<void()> onArrived = {});
    void land(const Tornado& tornado, Slot slot, std::function<void()> onSwap);
    void setDown(const Tornado& tornado, Slot slot);

    BoosterFocus _focus;
    Tornado _first, _second;
    int _landed = 0;
};

} // namespace game
