#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"
#include "rules/Slot.h"

namespace game {

/// Carries a tapped cell from the input state of an aiming super to its task.
struct SuperElementEvent : Event {
    static constexpr const char* BLUE_TOUCH_CELL = "blueTouchCell";
    static constexpr const char* GREEN_TOUCH_CELL = "greenTouchCell";
    static constexpr const char* END_USE_SUPER_YELLOW = "endUseSuperYellow"; ///< sent by nobody; nothing here uses it

    SuperElementEvent(const char* type, Slot cell) : Event(type), cellIndex(cell) {}

    Slot cellIndex;
};

} // namespace game
