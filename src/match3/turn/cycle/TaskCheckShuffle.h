#pragma once

#include "match3/play/Task.h"

namespace game {

/// Has the board reshuffled when it offers no move.
class TaskCheckShuffle : public TaskPermanent {
public:
    void start() override;
};

} // namespace game
