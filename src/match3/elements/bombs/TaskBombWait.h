#pragma once

#include "match3/play/Task.h"

namespace game {

/// After a real move every timer bomb counts down. When one reaches 0, the level is lost.
class TaskBombWait : public TaskPermanent {
public:
    void start() override;

private:
    /// Whether any of them is at 0 now.
    static bool countDown();
};

} // namespace game
