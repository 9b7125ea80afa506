#pragma once

#include "core/util/CurrencyFormatter.h"
#include "device/InAppPurchaseManger.h"
#include "engine/base/Object.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

/// A price in real money.
struct StorePrice {
    static StorePrice of(const BillingProduct& product);
    /// What the store takes for one product; none when it does not sell it, or does not answer. May call back at once.
    static void ask(const std::string& product, std::function<void(const std::optional<StorePrice>&)> callback,
                    Object* owner);

    /// "1.99"
    std::string amountText() const;
    /// "1.99 USD"
    std::string label() const;

    double amount = 0;
    std::string currency = CurrencyFormatter::USD; ///< an ISO 4217 code
};

/// A dialog's way to the store, with all that surrounds a purchase. Make it a member:
///
///     _store.buy({.product = "starterpack", .price = _price, .from = "popup_buy_coins"}, [this] { hide(); });
///
/// What was paid for is credited whatever becomes of the dialog, and also when the store says yes after the failure
/// "Timeout". The spinner goes and the statistics are told then too; only the callbacks end with the dialog.
class StorePurchase {
public:
    using OnDone = std::function<void()>;
    using OnFail = std::function<void(const std::string& reason)>;

    struct Order {
        std::string product;
        StorePrice price;
        std::string from; ///< the statistics' name of the dialog
        Value extras;     ///< further keys for the crediting and the statistics: "coins", "action", "boosters"
    };

    /// What a dialog may do without.
    struct Manner {
        bool spinner = true;
        bool reportsStart = true;
        /// Done, cancelled or failed; a failure also shows the notice of a lost connection.
        bool reportsEnd = true;
    };

    explicit StorePurchase(Object& dialog) : _dialog(dialog) {}
    StorePurchase(Object& dialog, Manner manner) : _dialog(dialog), _manner(manner) {}

    bool purchasing() const { return _purchasing; }
    /// Not while purchasing(). One of the callbacks comes, in a later turn.
    void buy(const Order& order, OnDone onDone, OnFail onFail = {});

private:
    Object& _dialog;
    Manner _manner;
    bool _purchasing = false;
};

} // namespace game
