#pragma once

#include "match3/turn/cycle/TaskLate.h"

namespace game {

/// Supers that the end of the turn has hit are aimed now, so that the next checks and the player find none parked. The
/// win needs no check here: the goals detect it themselves.
class TaskCheckVictory : public TaskLate {
public:
    void start() override;
};

} // namespace game
