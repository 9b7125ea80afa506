#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// What the player is given for nothing.
struct Rewards {
    /// Grants a list of {type, count, id} in order. The types are "life", "coins", "booster", "item" and "wheel".
    static void overchargingReward(const Value& list);
    static void addWheelRolls(int count);
    /// The same for "mail_rewards", which a server may repeat: of those that have a rising number, `receipt`, the save
    /// notes the last, and none is granted twice.
    static void takeFromMail(const Value& list);
    /// Tells the player's wall, when the item is one of the subscriptions that are sold.
    static void postVipNotice(int boosterId);
};

} // namespace game
