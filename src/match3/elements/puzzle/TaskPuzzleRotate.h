#pragma once

#include "match3/play/Task.h"

namespace game {

/// After a real move, sets the petals of every puzzle turning. The cycle does not wait for them.
class TaskPuzzleRotate : public TaskPermanent {
public:
    void start() override;
};

} // namespace game
