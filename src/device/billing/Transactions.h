#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "engine/services/Billing.h"

#include <string>
#include <vector>

namespace game {

/// A purchase that the store has sold, with what it was begun for.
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

    /// Before the store is asked: it may sell the product even if this run never hears of it. Gives the intent that
    /// it replaces, unless that one's sale is known.
    static Value noteIntent(const std::string& itemID, const std::string& target, const Value& params);
    /// The store has refused. A sale that it still holds was made with the earlier intent.
    static void restoreIntent(const std::string& itemID, const Value& earlier);
    /// Enters a sold purchase, with the intent that was last noted for its product. One that is known stays as it is.
    static Transaction open(const Purchase& purchase);
    static std::vector<Transaction> unfinished();
    static void close(const Transaction& transaction);

    /// Gives the player what was bought, unless that has happened before.
    static Credit creditOnce(const Transaction& transaction, bool isRestore);
};

} // namespace game
