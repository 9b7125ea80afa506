#pragma once

#include "match3/cascade/removal/TaskRemoveOne.h"

namespace game {

/// The boss takes an element away. Leaves on its cell shield it and its neighbours are hit, as with any removal, but
/// it sets nothing off and counts for nothing.
class TaskRemoveOneByBoss : public TaskRemoveOne {
public:
    using TaskRemoveOne::TaskRemoveOne;

protected:
    void removeFruit() override;
};

} // namespace game
