#pragma once

#include "match3/animations/StagedSkin.h"

namespace game {

/// The skin of a butterfly. `change` takes the hits that were left before the hit. After the last one it goes on by
/// itself: it starts up, gathers itself, and then beats its wings until it is disposed.
class ButterflyAnimation : public StagedSkin {
public:
    static constexpr const char *IDLE1 = "Idle1", *IDLE2 = "Idle2", *IDLE3 = "Idle3", *FLY = "Fly";
    static constexpr const char *CHANGE1 = "Change1", *CHANGE2 = "Change2", *CHANGE3 = "Change3", *CHANGE4 = "Change4";

    explicit ButterflyAnimation(int remaining);

    // Neither may dispose the skin.
    OnComplete cbRotate; ///< it has started up, and a cloud of dust hides it
    OnComplete cbFly;    ///< it is ready to leave

protected:
    void addToStageHandler() override;
    void onAnimationComplete() override;

private:
    static constexpr Stage IDLES[] = {{3, IDLE1}, {2, IDLE2}, {1, IDLE3}};
    static constexpr Stage CHANGES[] = {{3, CHANGE1}, {2, CHANGE2}, {1, CHANGE3}};
};

} // namespace game
