#pragma once

#include "match3/play/Task.h"

namespace game {

/// Out of moves or time: the level is lost, once every waiting super has had its turn.
class TaskCheckLose : public TaskPermanent {
public:
    void start() override;
};

} // namespace game
