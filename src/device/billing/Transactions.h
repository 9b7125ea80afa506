#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "engine/services/Billing.h"

#include <string>
#include <vector>

namespace game {

/// A purchase that the store has sold.
struct Transaction {
    Purchase purchase;
    std::string target; ///< the account that has paid
    Value params;       ///< the terms of the offer
};

/// The device's books of its purchases. Every change is written before its call returns.
struct Transactions {
    enum class Credit {
        Done,
        Unwritten, ///< the player has it, but the disk has refused: it would be gone with this run
        Refused,   ///< the game cannot tell yet what was bought, or has no save of the buyer
    };

    /// What the store keeps with the sale, whose buyer is then known wherever and whenever it turns up.
    static std::string payloadOf(const std::string& target, const Value& params);
    /// Enters a sold purchase. One that is known stays as it is.
    static Transaction open(const Purchase& purchase);
    static std::vector<Transaction> unfinished();
    static void close(const Transaction& transaction);

    /// Gives the player what was bought, unless that has happened before.
    static Credit creditOnce(const Transaction& transaction, bool isRestore);
};

} // namespace game
