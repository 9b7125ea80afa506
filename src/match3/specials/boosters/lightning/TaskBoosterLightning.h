#pragma once

#include "match3/specials/boosters/TaskBoosterBase.h"

namespace game {

struct BoosterEvent;

/// The lightning: one hit on every cell that is like the aimed one.
class TaskBoosterLightning : public TaskBoosterBase {
public:
    TaskBoosterLightning() : TaskBoosterBase(BOOSTER_LIGHTING) {}

private:
    Ref<FieldStateBooster> makeState() override;
    void onUse(BoosterEvent& event);
    void hit(const std::vector<Slot>& struck);
};

} // namespace game
