#pragma once

#include "match3/cascade/removal/TaskExplosion.h"
#include "match3/elements/guns/GunAim.h"

namespace game {

class Cell;
class GunWitch;

/// The shot of a witch gun. All cells on its way that can take the bullet get the same: a chain, fog or leaves over the
/// element, a cloud or a flower in its place.
class TaskGunWitchShot : public TaskExplosion {
public:
    static constexpr double DELAY_SHOOT = 0.01; ///< seconds that the task itself lasts

    TaskGunWitchShot(Slot pos, GunAim aim, GunWitch* gun);

    void start() override;

private:
    void addTasks() override;
    void startAnim() override {}
    int chooseBullet(const std::vector<Slot>& ray) const;
    static bool isSuitable(const Cell& cell, int bullet);
    bool queueBullet(const Cell& cell, int bullet, bool nearest);
    void queueElement(const Cell& cell, int code);

    GunAim _aim;
    GunWitch* _gun;
};

} // namespace game
