#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

namespace game {

/// A note that something will count for a goal when it lands: a leaf, a flower, the blow that may end a boss. Whoever
/// sends it keeps the note until it has counted or is called off. No loss is decided before; see `Task::afterLandings`.
class OnItsWay : public Object {
public:
    static Ref<OnItsWay> note();
    /// Whether there is such a note in the running level.
    static bool any();
};

} // namespace game
