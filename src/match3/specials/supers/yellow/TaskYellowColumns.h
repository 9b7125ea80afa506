#pragma once

#include "match3/specials/supers/yellow/TaskYellowRows.h"

namespace game {

/// The same for the columns of a yellow super. Their three middle cells belong to the rows.
class TaskYellowColumns : public TaskYellowRows {
public:
    using TaskYellowRows::TaskYellowRows;

protected:
    Sweep sweep() const override { return {NEAR_BOTTOM, NEAR_RIGHT, 2, RANK_4V}; }
    bool reachesLine(Slot) const override { return true; }
};

} // namespace game
