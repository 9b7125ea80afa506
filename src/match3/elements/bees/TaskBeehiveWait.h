#pragma once

#include "match3/elements/bees/TaskGenerateBee.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

/// After a real move the hives have their turn. It follows that of the bees, so a new bee rests until the next move.
class TaskBeehiveWait : public TaskPermanent {
public:
    void start() override {
        Task::start();
        if (game()->wasSwap)
            taskManager()->addTask(make<TaskGenerateBee>(), priority() + WORKER_PRIORITY_STEP);
        finish();
    }

private:
    static constexpr int WORKER_PRIORITY_STEP = 10;
};

} // namespace game
