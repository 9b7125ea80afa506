#pragma once

#include "match3/elements/platforms/Platforma.h"
#include "match3/play/Task.h"

#include <vector>

namespace eng {
class Tween;
}

namespace game {

/// Moves the flying platforms after a real move, all together and one cell a step, and then lets the pieces fall. A
/// platform may enter slots that another leaves in the same step; any other cell in its way stops it for this turn.
/// On a level without platforms it leaves the cycle.
class TaskCellsFly : public TaskPermanent {
public:
    /// Seconds of one step.
    static constexpr double CELL_MOVE_TIME = 0.6;

    TaskCellsFly();
    ~TaskCellsFly() override;
    void start() override;
    void stop() override;
    void finish() override;

private:
    void collectPlatforms();
    bool anyMoving() const;
    void startFly();
    void reserveSlots();
    bool mayReserve(const Platforma& platform) const;
    void endFly();

    int _gameStep = 0; ///< real moves so far
    bool _wasFly = false;
    std::vector<Platforma> _platforms;
    Ref<Tween> _flight;
};

} // namespace game
