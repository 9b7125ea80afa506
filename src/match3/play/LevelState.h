#pragma once

#include "core/Prelude.h"
#include "engine/base/RunState.h"

#include <memory>

namespace eng {
class Object;
}

namespace game {

/// The owner of every timer, tween and subscription that must end with the running level.
Object* levelOwner();

/// Has `forget` called once, when the running level ends.
void atLevelEnd(void (*forget)());

/// Ends what `levelOwner()` owns and drops every `levelState`. The level controller's clean-up calls it.
void endLevelState();

/// The one `T` of the running level, made at first use: what would otherwise be a static member of a class.
template <class T>
T& levelState() {
    std::unique_ptr<T>& state = runState<std::unique_ptr<T>>();
    if (!state) {
        state = std::make_unique<T>();
        atLevelEnd([] { runState<std::unique_ptr<T>>().reset(); });
    }
    return *state;
}

} // namespace game
