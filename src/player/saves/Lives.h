#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// The rule of lives, on the `user` of a save. One comes back with every whole period since `life_time`, up to the
/// maximum; `my_time` and `life_restored_sec` hold the seconds until the next, and 0 while lives are full.
class Lives {
public:
    Lives() = delete;

    /// Seconds for one life with the player's buildings; at least 1.
    static int refillPeriod();
    /// The maximum without buildings. A configuration that lacks it is reported on that channel of the log.
    static int baseMaximum(const char* logChannel);
    /// A level is shown and one life is missing: it is at stake there, and nothing refills it.
    static bool isReserved(int life, int maximum);

    /// Grants the lives that have come back by now.
    static void catchUp(Value user, int maximum);
    /// All lives, and no countdown.
    static void fill(Value user, int maximum);
};

} // namespace game
