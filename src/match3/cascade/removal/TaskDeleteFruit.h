#pragma once

#include "match3/cascade/removal/TaskRemoveOne.h"

namespace game {

/// Clears a cell without a hit: no ice, no neighbours, no explosion, nothing counted.
class TaskDeleteFruit : public TaskRemoveOne {
public:
    using TaskRemoveOne::TaskRemoveOne;

    void start() override;
};

} // namespace game
