#pragma once

#include "match3/cascade/removal/TaskExplosion.h"
#include "match3/elements/guns/GunAim.h"

namespace game {

class Gun;

/// The shot of a gun. It counts for a goal of shots, whatever it hits, and queues a hit on every cell of the ray, the
/// nearest first, and behind them the gun's change of colour.
class TaskGunShot : public TaskExplosion {
public:
    static constexpr const char* LOG_CH = "[TaskGunShot]";
    static constexpr double DELAY_SHOOT = 0.01; ///< seconds that the task itself lasts

    TaskGunShot(Slot pos, GunAim aim, Gun* gun);

    void start() override;

private:
    void addTasks() override;
    void startAnim() override {}
    void countShot() const;
    void queueHit(Slot slot);

    GunAim _aim;
    Gun* _gun;
};

} // namespace game
