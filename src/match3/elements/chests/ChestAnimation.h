#pragma once

#include "match3/animations/StagedSkin.h"

namespace game {

/// The skin of a chest, tinted in the colour that it drops. `change` takes the hits that were left before the hit.
class ChestAnimation : public StagedSkin {
public:
    static constexpr const char* IDLE = "Idle";
    static constexpr const char* CHANGE1 = "Change_1"; ///< the lid springs
    static constexpr const char* CHANGE2 = "Change_2"; ///< it opens and vanishes

    /// `onOpened` comes when nothing is left of it, and may dispose it.
    ChestAnimation(int color, OnComplete onOpened);

private:
    static constexpr Stage CHANGES[] = {{2, CHANGE1}, {1, CHANGE2}};

    void made() override;
    void tintMask(const char* boneName);
    void onAnimationComplete() override;
};

} // namespace game
