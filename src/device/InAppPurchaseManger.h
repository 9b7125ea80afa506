#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace eng {
class Object;
}

namespace game {

struct BillingProduct {
    std::string itemID;
    double price = 0; ///< cut to cents
    std::string currency;
};

/// Purchases for real money. One runs at a time: the store sells, the server verifies, the save is credited, and the
/// store is told so. A purchase that stops on this way, even by the end of the process, goes on at the next
/// `restoreTransactions`, and is credited once.
class InAppPurchaseManger {
public:
    using Products = std::optional<std::vector<BillingProduct>>;
    using OnDone = std::function<void(const std::string& itemID)>;
    using OnFail = std::function<void(const std::string& reason)>;

    // Reasons of failure, beside those of Reason and of the store.
    static constexpr const char* IN_PROGRESS = "Error Another Purchase In Progress";
    static constexpr const char* UNAVAILABLE = "Unavailable";

    InAppPurchaseManger() = delete;

    /// The products that the store knows; none when it fails or is silent for ten seconds. Calls back at once when
    /// all have been asked for before.
    static void getProductsPrice(const std::vector<std::string>& ids, std::function<void(const Products&)> callback,
                                 Object* owner = nullptr);

    /// Exactly one of the callbacks comes, unless the owner has gone; the purchase itself needs no owner. `params`
    /// is kept with it and handed to the crediting.
    static void purchase(const std::string& itemID, const std::string& network, OnDone onDone, OnFail onFail,
                         const Value& params = {}, Object* owner = nullptr);
    static bool isPurchasing();

    /// Finishes what was paid for and has not arrived; after a running purchase has ended.
    static void restoreTransactions();
};

} // namespace game
