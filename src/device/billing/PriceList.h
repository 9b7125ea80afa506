#pragma once

#include "device/InAppPurchaseManger.h"
#include "engine/base/Object.h"

#include <map>
#include <string_view>

namespace game {

/// The store's prices, each asked for once in a run.
class PriceList : public Object {
public:
    using Products = InAppPurchaseManger::Products;
    static constexpr double TIMEOUT = 10'000;

    void ask(const std::vector<std::string>& ids, std::function<void(const Products&)> callback, Object* owner);

    /// The amount in a price as a store writes it: "$1,299.50", "4,99 €", "¥1,200". Cut to cents.
    static double amountOf(std::string_view price);

private:
    Products known(const std::vector<std::string>& ids) const;

    std::map<std::string, std::optional<BillingProduct>> _products; ///< none for what the store does not sell
};

} // namespace game
