#pragma once

#include "match3/cascade/removal/TaskExplosion.h"

namespace game {

/// The red super removes nothing: it holds the turn while `SuperRedAnimation` recolours some pieces.
class TaskSuperFruitRed : public TaskExplosion {
public:
    using TaskExplosion::TaskExplosion;

protected:
    void addTasks() override;
    void startAnim() override;
};

} // namespace game
