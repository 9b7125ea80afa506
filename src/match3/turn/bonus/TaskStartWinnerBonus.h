#pragma once

#include "match3/play/Task.h"

namespace game {

/// All goals are met. After a pause, what is left of the limit turns into special pieces; then the level is won.
class TaskStartWinnerBonus : public Task {
public:
    void start() override;
};

} // namespace game
