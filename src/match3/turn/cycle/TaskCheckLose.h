#pragma once

#include "match3/play/Task.h"

namespace game {

/// Starts the loss when the limit is used up and no super waits any more.
class TaskCheckLose : public TaskPermanent {
public:
    void start() override;
};

} // namespace game
