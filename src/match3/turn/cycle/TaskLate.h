#pragma once

#include "match3/play/Task.h"

namespace game {

/// After a move: activates one parked super, and has a copy of itself go on with the next when that one is done. Doors
/// that had to wait for them close then.
class TaskLate : public TaskPermanent {
public:
    void start() override;
};

} // namespace game
