#include "device/billing/PriceList.h"

#include "core/log/Log.h"
#include "core/net/DeferredTimeout.h"
#include "core/net/Reason.h"
#include "core/util/CurrencyFormatter.h"
#include "engine/base/Callback.h"
#include "engine/services/Billing.h"
#include "engine/services/Services.h"

#include <algorithm>

namespace game {

void PriceList::ask(const std::vector<std::string>& ids, std::function<void(const Products&)> callback, Object* owner) {
    const Callback<const Products&> answer(std::move(callback), owner);
    if (std::ranges::all_of(ids, [this](const std::string& id) { return _products.contains(id); })) {
        answer(known(ids));
        return;
    }

    const DeferredTimeout<> asked(TIMEOUT, Reason::TIMEOUT);
    services().billing().details(ids).then(
        [this, ids, asked](const std::vector<Product>& products) {
            for (const std::string& id : ids)
                _products.try_emplace(id);
            for (const auto& [id, price, currency] : products)
                _products[id] = {id, amountOf(price), currency.empty() ? CurrencyFormatter::USD : currency};
            asked.resolve();
        },
        [asked](const std::string& reason) { asked.reject(reason); }, this);
    asked.promise().then([this, ids, answer] { answer(known(ids)); },
                         [answer](const std::string& reason) {
                             Log::w("[InAppPurchaseManger]", "No Prices", reason);
                             answer(std::nullopt);
                         },
                         this);
}

PriceList::Products PriceList::known(const std::vector<std::string>& ids) const {
    std::vector<BillingProduct> products;
    for (const std::string& id : ids)
        if (const std::optional<BillingProduct>& product = _products.at(id))
            products.push_back(*product);
    return products;
}

double PriceList::amountOf(std::string_view price) {
    constexpr std::string_view DIGITS = "0123456789";
    const size_t first = price.find_first_of(DIGITS);
    if (first == std::string_view::npos)
        return 0;
    std::string_view whole = price.substr(first, price.find_last_of(DIGITS) + 1 - first);

    // The last mark is the decimal one, unless it sets off thousands.
    std::string cents;
    const size_t mark = whole.find_last_of(".,");
    if (mark != std::string_view::npos && whole.size() - mark - 1 != 3) {
        cents = whole.substr(mark + 1, 2);
        whole = whole.substr(0, mark);
    }
    cents.resize(2, '0');

    double amount = 0;
    for (const char letter : std::string(whole) + cents)
        if (DIGITS.find(letter) != std::string_view::npos)
            amount = amount * 10 + (letter - '0');
    return amount / 100;
}

} // namespace game
