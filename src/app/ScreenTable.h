#pragma once

namespace game {

/// Tells Display how each screen is made. Once, before the first is asked for.
void installScreenTable();

} // namespace game
