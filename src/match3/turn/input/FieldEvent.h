#pragma once

#include "core/Prelude.h"
#include "engine/base/Event.h"

#include <array>

namespace game {

class Fruit;

/// The player asks to swap two neighbours; the gesture began on the first.
struct FieldEvent : Event {
    static constexpr const char* WANT_SWAP_BALLS = "wantSwapBalls";
    static constexpr const char* HIGHLITE_BALLS = "highliteBalls"; ///< sent by nobody; nothing here uses it

    FieldEvent(const char* type, std::array<Fruit*, 2> fruits) : Event(type), fruits(fruits) {}

    std::array<Fruit*, 2> fruits;
};

} // namespace game
