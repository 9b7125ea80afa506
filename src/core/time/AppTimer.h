#pragma once

#include <cstdint>

namespace game {

/// Milliseconds since the start. Never goes back.
std::int64_t appTimer();

} // namespace game
