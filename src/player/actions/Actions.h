#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// The stock actions of the last reply that had any: a list of {boosters, end_date}.
class Actions {
public:
    Actions() = delete;

    static void setActions(const Value& list);
    static Value actions();
};

} // namespace game
