#pragma once

#include "engine/base/Object.h"
#include "rules/Slot.h"
#include "ui/animation/IAnimation.h"

namespace game {

class Beehive;
class Fruit;

/// One hive lets one bee out: it opens, the bee shows in its mouth, and flies to its target. Only the landing changes
/// the board: the bee takes the place of what stands there, and the hive begins to count anew.
class BeehiveGenerateBee : public Object {
public:
    // In seconds.
    static constexpr double DELAY_BEFORE_SHOW_BEE = 0.5;
    static constexpr double DELAY_SHOW_BEE = 0.3;
    static constexpr double DELAY_STAY_BEE = 0.3;
    static constexpr double DELAY_MOVE_BEE = 0.5; ///< for each cell of the way

    BeehiveGenerateBee(Beehive& hive, Slot target);
    ~BeehiveGenerateBee() override;

    void startAnimation(OnComplete onComplete = {});
    /// Nothing more happens, and a bee that has not landed is gone.
    void destroy();
    Slot target() const { return _target; }

private:
    void showBee();
    void fly();
    void land();

    Beehive& _hive;
    Slot _hiveSlot;
    Slot _target;
    Ref<Fruit> _bee; ///< while it is seen but not on the board
    OnComplete _onComplete;
};

} // namespace game
