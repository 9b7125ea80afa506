#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

/// What one purchase in the store has bought.
struct Goods {
    /// The field of a purchase's `params` that holds the terms of a coin pack as they were offered.
    static constexpr const char* TERMS = "terms";
    /// The one that names the purchase itself.
    static constexpr const char* ORDER = "order";
    /// That of the account that the start had missed when it was begun: it gets the goods too.
    static constexpr const char* MISSED = "missed";

    /// By the id of the product, and by the `params` that were stored with the purchase. None, with an error in the
    /// log, when they and the catalogs do not tell.
    static std::optional<Goods> of(const std::string& itemID, const Value& params);
    /// What the catalogs say of that coin pack now; undefined for an unknown one, and for every other product.
    static Value termsOf(const std::string& itemID);

    Value record() const;
    static Goods fromRecord(const Value& record);

    /// Adds all to a save, or to a reply, as far as it tells of coins, boosters and rolls.
    void addTo(Value save) const;
    /// Adds all to a list of rewards.
    void addToRewards(Value list) const;

    int coins = 0;
    std::vector<int> boosters; ///< one of each
    bool wheelRoll = false;
    bool endsFirstPurchase = false;
};

} // namespace game
