#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"
#include "rules/Slot.h"

#include <vector>

namespace game {

/// A targeting state tells its task that the player has applied a cell.
struct BoosterEvent : Event {
    // What each carries as `cells`.
    static constexpr const char* USE_FIRE_BALL = "useFireBall";
    static constexpr const char* USE_FROZEN_ARROW = "useFrozenArrow"; ///< those of both rows that it may aim at
    static constexpr const char* USE_LIGHTNING = "useLightning";      ///< all that are struck
    static constexpr const char* USE_TORNADO1 = "useTornado1";
    static constexpr const char* USE_TORNADO2 = "useTornado2"; ///< the first and the second choice

    BoosterEvent(const char* type, Slot target, std::vector<Slot> cells = {})
        : Event(type), target(target), cells(std::move(cells)) {}

    Slot target;
    std::vector<Slot> cells;
};

} // namespace game
