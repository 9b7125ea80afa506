#pragma once

#include "match3/play/Task.h"

namespace game {

/// Ends the turn. Where a move was made, the elements act (hives, frogs, bombs); then the turn's marks go.
class TaskFinishStep : public TaskPermanent {
public:
    void start() override;
    void stop() override;

private:
    void endTurn();
};

} // namespace game
