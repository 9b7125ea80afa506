#pragma once

#include "match3/play/Task.h"

namespace game {

/// Lets a parked super go off, or shows the progress when all goals are met. The goals themselves detect the win.
class TaskCheckVictory : public TaskPermanent {
public:
    void start() override;
};

} // namespace game
