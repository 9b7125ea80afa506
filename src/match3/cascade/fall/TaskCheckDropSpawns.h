#pragma once

#include "match3/play/Task.h"

namespace game {

/// Before every match search: has the runes and balls that stand on an exit removed, and the board fall after them.
class TaskCheckDropSpawns : public Task {
public:
    void start() override;
};

} // namespace game
