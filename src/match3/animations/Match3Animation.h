#pragma once

#include "ui/animation/SequenseAnimation.h"

namespace game {

/// The flash of one removed piece. With a callback it stays on its layer, empty, for the callback's owner to remove;
/// without one it removes itself.
class Match3Animation : public SequenseAnimation {
public:
    /// The burst lies this far below the origin, since a piece puts its flash, enlarged, on the upper edge of its cell.
    static constexpr double BURST_Y = 47;

    /// All ranks flash alike.
    Match3Animation(int rank, int color, OnComplete onComplete = {});

    void release() { removeFromParent(); }

protected:
    void addToStageHandler() override;
    void onCompeteHandler() override;
};

} // namespace game
