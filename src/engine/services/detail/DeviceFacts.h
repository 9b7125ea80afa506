#pragma once

#include "engine/services/Device.h"

#include <string_view>

namespace eng {

class Value;

/// What this machine says of itself; in simulated time, the same facts on every machine.
Device thisDevice();

/// False for a name that is no fact.
bool changeFact(Device& device, std::string_view name, const Value& value);

} // namespace eng
