#pragma once

#include "core/Prelude.h"

#include <functional>

namespace eng {
class Object;
}

namespace game {

/// Calls back at the application's `countFrame`-th frame from now; 0 and 1 both mean the next. What the callback
/// throws is logged, together with the place that it was deferred from.
void holdFrame(std::function<void()> callback, int countFrame = 0, Object* owner = nullptr);

} // namespace game
