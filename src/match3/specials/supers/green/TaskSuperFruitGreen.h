#pragma once

#include "match3/play/Task.h"
#include "rules/Slot.h"

namespace game {

class FruitSuper;

/// What an activated green super queues: it puts the aiming above itself.
class TaskSuperFruitGreen : public Task {
public:
    TaskSuperFruitGreen(Slot pos, FruitSuper* super) : _pos(pos), _super(super) {}
    void start() override;

private:
    Slot _pos;
    FruitSuper* _super;
};

} // namespace game
