#pragma once

#include "match3/play/TaskDelay.h"
#include "rules/Slot.h"

namespace game {

/// Waits, then puts a chain, fog or maple leaves on a cell. With any other code it only waits.
class TaskDelayAddEffects : public TaskDelay {
public:
    TaskDelayAddEffects(double delayMs, int code, Slot slot) : TaskDelay(delayMs), _code(code), _slot(slot) {}

    void finish() override;

    /// The same at once.
    static void addEffect(FruitField& field, int code, Slot slot);

private:
    int _code;
    Slot _slot;
};

} // namespace game
