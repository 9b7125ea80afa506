#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "engine/time/Promise.h"

#include <string>

namespace game {

/// The game server's place on the device: it carries a command out on the current save, and answers in the server's
/// form. A purchase that it refuses is a reply too, one with an `error`.
struct ServerEmulator {
    /// The work is done when this returns. Rejects for a command that it does not know, and for one that throws.
    static Promise<std::string> load(const Value& envelope);

    /// Makes a reply fit for merging, a turn after it was made. What it tells of the save is read anew, or it would
    /// undo whatever was written since; and its time, which is only our own, must not set the clock.
    static Value atDelivery(Value reply);
};

} // namespace game
