#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// One of the arrows around a green super. It comes in, then idles and pulses along its own rotation.
class SuperGreenAroundEffectAnimation : public ArmatureAnimation {
public:
    enum Type { TYPE_RIGHT, TYPE_TOP_RIGHT };
    enum State { STATE_IN, STATE_IDLE, STATE_SELECTED, STATE_DISABLED };

    explicit SuperGreenAroundEffectAnimation(Type type);
    /// Selected and disabled play once; then it removes itself.
    void setState(State state);
    void play() override { setState(_arrowState); }

protected:
    void addToStageHandler() override;
    void onAnimationComplete() override;

private:
    State _arrowState = STATE_IN;
};

} // namespace game
