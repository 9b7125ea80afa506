#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"

namespace game {

/// A note that something will count only later: a leaf, a flower, won seconds, the blow that may end a boss. Whoever
/// sends it keeps the note until it has counted or is called off. The level does not end before; see
/// `Task::afterLandings`.
class OnItsWay : public Object {
public:
    static Ref<OnItsWay> note();
    /// Whether there is such a note in the running level.
    static bool any();
};

} // namespace game
