#pragma once

#include "match3/animations/StagedSkin.h"

namespace game {

/// The skin of a flower. `change` takes the hits that were left before the hit.
class FlowerAnimation : public StagedSkin {
public:
    static constexpr const char *IDLE1 = "Idle1", *IDLE2 = "Idle2", *IDLE3 = "Idle3", *IDLE4 = "Idle4";
    static constexpr const char *CHANGE1 = "Change1", *CHANGE2 = "Change2", *CHANGE3 = "Change3", *CHANGE4 = "Change4";

    explicit FlowerAnimation(int remaining);

    OnComplete cb; ///< at the end of every movement

protected:
    void addToStageHandler() override;
    void onAnimationComplete() override;

private:
    static constexpr Stage IDLES[] = {{4, IDLE1}, {3, IDLE2}, {2, IDLE3}, {1, IDLE4}};
    static constexpr Stage CHANGES[] = {{4, CHANGE1}, {3, CHANGE2}, {2, CHANGE3}, {1, CHANGE4}};
};

} // namespace game
