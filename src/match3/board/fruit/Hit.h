#pragma once

#include "rules/Slot.h"

namespace game {

class Fruit;

/// A blow on one cell. One that neither an explosion nor a booster made is plain: that of a match, for one.
struct Hit {
    int initiatorType = NO_INITIATOR; ///< the type code of what exploded
    int boosterId = NO_BOOSTER;
    Fruit* initiator = nullptr; ///< the element that exploded or shot, where it is known

    bool byExplosion() const { return initiatorType != NO_INITIATOR; }
    bool byBooster() const { return boosterId != NO_BOOSTER; }
    bool isPlain() const { return !byExplosion() && !byBooster(); }
};

/// The news that a neighbour was removed. All eight neighbours hear it, then the four orthogonal ones once more.
struct NearHit {
    int sourceType = 0;      ///< the type code of the removed element
    bool orthogonal = false; ///< the second pass
    int initiatorType = NO_INITIATOR;
    int boosterId = NO_BOOSTER;
    Slot sourceSlot;
};

} // namespace game
