#pragma once

#include "match3/cascade/removal/TaskExplosion.h"

namespace game {

/// A bomb piece blows the square around it outward, and removes it a frame later.
class TaskExplosionAround : public TaskExplosion {
public:
    explicit TaskExplosionAround(Slot pos = {}, int radius = 1) : TaskExplosion(pos), _radius(radius) {}

private:
    void addTasks() override {}
    void startAnim() override;
    std::vector<Slot> wantDestroy() override;
    void endDelay() override;
    void push(Fruit& fruit) const;

    int _radius;
};

} // namespace game
