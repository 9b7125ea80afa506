#pragma once

#include "ui/animation/ArmatureAnimation.h"

namespace game {

/// The glow of a super piece: endless while it stands, and a flare when it is removed.
class HotspotAnimationSuper : public ArmatureAnimation {
public:
    static constexpr int STATE_IDLE = 1;
    static constexpr int STATE_FINISH = 2; ///< plays once, removes itself and calls back

    HotspotAnimationSuper(int color, int state, OnComplete onComplete = {});
    void play() override;

protected:
    void addToStageHandler() override;
};

} // namespace game
