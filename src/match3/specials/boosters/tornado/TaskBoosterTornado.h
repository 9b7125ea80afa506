#pragma once

#include "match3/specials/boosters/FieldStateBooster.h"
#include "match3/specials/boosters/TaskBoosterBase.h"

namespace game {

struct BoosterEvent;

/// The tornado: swaps any two elements. The swap sets nothing off by itself, but the matches that it makes are removed.
class TaskBoosterTornado : public TaskBoosterBase {
public:
    TaskBoosterTornado() : TaskBoosterBase(BOOSTER_TORNADO) {}

private:
    Ref<FieldStateBooster> makeState() override;
    void onFirstChoice(BoosterEvent& event);
    void onSecondChoice(BoosterEvent& event);
    void onSwapped(Slot first, Slot second);

    Ref<FieldStateBooster> _state;
};

} // namespace game
