#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// How much there is of one item of the shop: a number of pieces, or the time for which it still lasts. The records of
/// UserBoosters hold it, and so does each entry of a save's `user_boosters`: {count, expires, date, bought}.
///
/// A wrong clock takes nothing away. Each moment is counted once: while the clock is behind `countedUntil`, time stands
/// still. When a server elsewhere says that this moment has not come yet, the time is given back that was counted too
/// early, also to what has ended by it. Only what is bought while the clock is behind ages by the difference once that
/// is put right.
struct Supply {
    static constexpr int PERMANENT = -1;

    /// That of a save's entry, as it is now.
    static Supply in(const Value& entry);
    void writeTo(Value entry) const;

    /// A purchase, a gift or a use, by the rules of UserBoosters::addToBooster.
    void add(int more, int expiresSec, bool isAddTime);
    /// Lets the time pass that has passed. Below 0, the clock is so many seconds behind, and what runs stands still.
    std::int64_t countDown();

    int count = 0; ///< usually 1 of a timed item, until it ends
    int timeLeftSec = PERMANENT;
    std::int64_t countedUntil = 0; ///< server seconds
    int boughtSec = 0;             ///< never more comes back
};

} // namespace game
