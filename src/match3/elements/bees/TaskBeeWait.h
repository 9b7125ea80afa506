#pragma once

#include "match3/elements/bees/TaskBeeMove.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"

namespace game {

/// After a real move the bees have their turn.
class TaskBeeWait : public TaskPermanent {
public:
    void start() override {
        Task::start();
        if (game()->wasSwap)
            taskManager()->addTask(make<TaskBeeMove>(), priority() + WORKER_PRIORITY_STEP);
        finish();
    }

private:
    static constexpr int WORKER_PRIORITY_STEP = 10;
};

} // namespace game
