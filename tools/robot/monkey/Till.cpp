#include "robot/monkey/Till.h"

#include "app/practice/PracticeStore.h"
#include "core/net/Reason.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "engine/time/Clock.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* STORE_ERROR = "Store Error";
constexpr double QUICK_MS = 1500;
constexpr double LATE_MS = 45'000; ///< the game waits for 20 s

template <class T = void>
Promise<T> refusal(const char* reason) {
    const Deferred<T> answer;
    answer.reject(reason);
    return answer.promise();
}

} // namespace

/// Its shelves and prices are those of the practice store.
class Till::Counter : public PracticeStore {
public:
    explicit Counter(Till& till) : _till(till) {}

    Promise<std::vector<Product>> details(const std::vector<std::string>& ids) override {
        _till.onPricesAsked();
        return _till.fails(0.04) ? refusal<std::vector<Product>>(STORE_ERROR) : PracticeStore::details(ids);
    }

    Promise<Purchase> purchase(const std::string& id, const std::string& payload) override {
        _till._diary.note("the store is asked for ", id);
        if (_isSelling)
            return refusal<Purchase>(BUSY);
        if (std::ranges::count(_till._household.machine().unconsumed, id, &Purchase::id) > 0)
            return refusal<Purchase>(ALREADY_OWNED);
        _isSelling = true;
        const Claim ware{id, Claim::Kind::Owed, Wares::product(id)}; // on the terms of this moment
        const Deferred<Purchase> sale;
        after(_till._dice.between(0, _till.fails(0.15) ? LATE_MS : QUICK_MS),
              [=, this, buyer = _till._household.player()] { decide(ware, buyer, payload, sale); });
        return sale.promise();
    }

    Promise<> consume(const std::string& token) override {
        if (_till.fails(0.1))
            return refusal(STORE_ERROR);
        std::erase_if(_till._household.machine().unconsumed,
                      [&](const Purchase& purchase) { return purchase.token == token; });
        const Deferred<> consumed;
        after(_till._dice.between(0, QUICK_MS), [consumed] { consumed.resolve(); });
        return consumed.promise();
    }

    /// The list may be out of date when it arrives.
    Promise<std::vector<Purchase>> owned() override {
        const Deferred<std::vector<Purchase>> list;
        after(_till._dice.between(0, QUICK_MS),
              [list, purchases = _till._household.machine().unconsumed] { list.resolve(purchases); });
        return list.promise();
    }

private:
    void decide(const Claim& ware, const std::string& buyer, const std::string& payload,
                const Deferred<Purchase>& sale) {
        _isSelling = false;
        if (_till.fails(0.3)) {
            _till._diary.note("the store does not sell ", ware.what);
            return sale.reject(_till.fails(0.25) ? STORE_ERROR : Reason::CANCEL);
        }
        const Purchase purchase = _till.sell(ware, buyer, payload);
        if (_till.fails(0.08))
            _till._diary.note("the store's answer is lost");
        else
            sale.resolve(purchase);
    }

    Till& _till;
    bool _isSelling = false;
};

void Till::install() {
    services().install(std::make_unique<Counter>(*this));
}

Purchase Till::sell(Claim ware, const std::string& buyer, const std::string& payload) {
    const std::string product = ware.what;
    const std::string order = concat("order", ++_orders);
    const std::string receipt = writeJson(Value::object({{"order", order}, {"product", product}}));
    ware.order = order;
    _ledger.noteSale(buyer, std::move(ware));
    std::vector<Purchase>& unconsumed = _household.machine().unconsumed;
    unconsumed.push_back({.id = product,
                          .token = "token-" + order,
                          .receipt = receipt,
                          .signature = md5("practice:" + receipt),
                          .order = order,
                          .test = true,
                          .payload = payload});
    return unconsumed.back();
}

} // namespace game
