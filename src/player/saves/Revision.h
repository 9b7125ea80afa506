#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// The field `revision` of a save: how often each device has sent it to a server. So a save that has grown from
/// another can be told from one that has gone its own way, whatever the clocks say.
struct Revision {
    static constexpr const char* FIELD = "revision";

    /// The current save as its next revision. It is on the disk before a server sees it, so that after a kill this
    /// device is not behind itself.
    static Value next();
    /// The save knows every sending that the other one knows.
    static bool hasGrownFrom(const Value& save, const Value& other);
    /// From now on it has, as it has taken over what the other one held.
    static void join(Value save, const Value& other);
};

} // namespace game
