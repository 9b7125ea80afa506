#pragma once

#include "match3/specials/boosters/TaskBoosterBase.h"

namespace game {

struct BoosterEvent;

/// The fireball: one hit on one cell.
class TaskBoosterFireBall : public TaskBoosterBase {
public:
    TaskBoosterFireBall() : TaskBoosterBase(BOOSTER_FIREBALL) {}

private:
    Ref<FieldStateBooster> makeState() override;
    void onUse(BoosterEvent& event);
    void hit(Slot target);
};

} // namespace game
