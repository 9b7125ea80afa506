#pragma once

#include "match3/play/Task.h"

namespace game {

/// All goals are met: after a pause the rest of the limit is spent on special pieces, and then the level is won.
class TaskStartWinnerBonus : public Task {
public:
    void start() override;
};

} // namespace game
