#pragma once

namespace eng {

/// Destroys all that `runState` has made, the latest first, and frees the objects that were only kept or held by
/// themselves.
void destroyRunStates();

} // namespace eng
