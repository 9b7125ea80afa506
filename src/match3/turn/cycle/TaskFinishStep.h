#pragma once

#include "match3/play/Task.h"

namespace game {

/// The last task of the cycle. After a real move every element takes its end-of-turn step; then the turn's marks go.
class TaskFinishStep : public TaskPermanent {
public:
    void start() override;
    void stop() override;

private:
    void endTurn();
};

} // namespace game
