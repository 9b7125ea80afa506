#pragma once

#include "match3/play/Task.h"

namespace game {

/// Lets the fog spread after a real move, unless some was cleared since its last run.
class TaskFogWait : public TaskPermanent {
public:
    void start() override;
};

} // namespace game
