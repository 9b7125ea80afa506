#include "device/InAppPurchaseManger.h"

#include "core/log/Log.h"
#include "core/net/DeferredTimeout.h"
#include "core/net/NetworkChecker.h"
#include "core/net/Reason.h"
#include "core/util/GameUtils.h"
#include "device/billing/PriceList.h"
#include "device/billing/Settlement.h"
#include "engine/base/Callback.h"
#include "engine/base/RunState.h"
#include "engine/services/Services.h"
#include "player/saves/Accounts.h"
#include "server/Connection.h"

namespace game {
namespace {

constexpr double STORE_TIMEOUT = 20'000;

/// The one purchase that the player is waiting for, and the restoring of all others.
class Checkout : public Object {
public:
    /// Resolves when the product is credited.
    Promise<> buy(const std::string& itemID, const std::string& network, const Value& params);
    void restore();
    bool busy() const { return _busy; }

private:
    Promise<> askStore(const std::string& itemID, const std::string& payload);
    void end();

    Ref<Settlement> _settlement = make<Settlement>();
    bool _busy = false;
    bool _restoreIsDue = false;
};

Promise<> Checkout::buy(const std::string& itemID, const std::string& network, const Value& params) {
    _busy = true;
    GameUtils::deactivateGlobalTouch();
    const std::string payload =
        Transactions::payloadOf(Accounts::on(network), Connection::withPurchaseTerms(itemID, params));
    const Promise<> bought =
        NetworkChecker::checkNetwork(true).then([=, this] { return askStore(itemID, payload); }, nullptr, this);
    bought.then([this] { end(); }, [this] { end(); }, this);
    return bought;
}

Promise<> Checkout::askStore(const std::string& itemID, const std::string& payload) {
    const DeferredTimeout<> result(STORE_TIMEOUT, Reason::TIMEOUT);
    const auto fail = [result](const std::string& reason) { result.reject(reason); };
    services()
        .billing()
        .purchase(itemID, payload)
        .then(
            // Also when nobody waits any longer: the player has paid.
            [=, this](const Purchase& purchase) {
                result.clearTimeout();
                _settlement->settle(Transactions::open(purchase), false).then([result] { result.resolve(); }, fail);
            },
            [=, this](const std::string& reason) {
                // The store may refuse because an earlier purchase of the product is still unfinished.
                _restoreIsDue |= reason != Reason::CANCEL;
                fail(reason);
            },
            this);
    return result.promise();
}

void Checkout::end() {
    _busy = false;
    GameUtils::activateGlobalTouch();
    if (std::exchange(_restoreIsDue, false))
        restore();
}

void Checkout::restore() {
    if (_busy) {
        _restoreIsDue = true;
        return;
    }
    const auto settle = [this](const Transaction& transaction) {
        _settlement->settle(transaction, true).then(nullptr, [id = transaction.purchase.id](const std::string& reason) {
            Log::w("[InAppPurchaseManger]", "Restore Failed", id, reason);
        });
    };
    for (const Transaction& transaction : Transactions::unfinished())
        settle(transaction);
    if (services().billing().available())
        services().billing().owned().then(
            [settle](const std::vector<Purchase>& owned) {
                for (const Purchase& purchase : owned)
                    settle(Transactions::open(purchase));
            },
            nullptr, this);
}

Promise<> refusal(const char* reason) {
    const Deferred<> refused;
    refused.reject(reason);
    return refused.promise();
}

} // namespace

void InAppPurchaseManger::getProductsPrice(const std::vector<std::string>& ids,
                                           std::function<void(const Products&)> callback, Object* owner) {
    runState<PriceList>().ask(ids, std::move(callback), owner);
}

void InAppPurchaseManger::purchase(const std::string& itemID, const std::string& network, OnDone onDone, OnFail onFail,
                                   const Value& params, Object* owner) {
    Log::i("[InAppPurchaseManger]", "Purchase", itemID, "Network", network);
    Checkout& checkout = runState<Checkout>();
    const Promise<> result = checkout.busy()                     ? refusal(IN_PROGRESS)
                             : !services().billing().available() ? refusal(UNAVAILABLE)
                                                                 : checkout.buy(itemID, network, params);
    const Callback<const std::string&> done(std::move(onDone), owner);
    const Callback<const std::string&> failed(std::move(onFail), owner);
    result.then([=] { done(itemID); },
                [=](const std::string& reason) {
                    Log::w("[InAppPurchaseManger]", "Purchase Failed", itemID, reason);
                    failed(reason);
                });
}

bool InAppPurchaseManger::isPurchasing() {
    return runState<Checkout>().busy();
}

void InAppPurchaseManger::restoreTransactions() {
    runState<Checkout>().restore();
}

} // namespace game
