#pragma once

#include "match3/turn/cycle/TaskLate.h"

namespace game {

/// Shows the progress when all goals are met; the goals themselves detect the win. Supers that the end of the turn has
/// hit are aimed now, so that the next checks and the player find none parked.
class TaskCheckVictory : public TaskLate {
public:
    void start() override;
};

} // namespace game
