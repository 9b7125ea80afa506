#pragma once

#include "match3/specials/supers/SuperArmature.h"

namespace game {

/// The tornado of a yellow super. It spins, and keeps the screen trembling, until it has wound down.
class SuperYellowTornadoAnimation : public SuperArmature {
public:
    static constexpr double SHAKE_POWER = 1;
    static constexpr double SHAKE_INTERVAL = 0.1;

    SuperYellowTornadoAnimation();
    /// Winds it down; then it removes itself and calls back.
    void playFinish(OnComplete onComplete = {});

protected:
    void addToStageHandler() override;
};

} // namespace game
