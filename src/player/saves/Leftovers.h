#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// What older versions kept in the settings, by the code of the network, and not in its save: the rolls of the wheel
/// that wait, and a prize of it.
struct Leftovers {
    /// Once, for the save that this network's store held then.
    static void moveInto(const std::string& store, const Value& save);
};

} // namespace game
