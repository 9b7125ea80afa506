#pragma once

#include "match3/specials/boosters/TaskBoosterBase.h"

namespace game {

struct BoosterEvent;

/// The frozen arrow: one hit on every cell of the aimed row and the row below, from the left edge up to a closed door.
class TaskBoosterFrozenArrow : public TaskBoosterBase {
public:
    TaskBoosterFrozenArrow() : TaskBoosterBase(BOOSTER_FROZEN) {}

private:
    Ref<FieldStateBooster> makeState() override;
    void onUse(BoosterEvent& event);
    void sweep(int row);
    static std::vector<Slot> reachedIn(int row);
};

} // namespace game
