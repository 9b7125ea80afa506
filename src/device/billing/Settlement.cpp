#include "device/billing/Settlement.h"

#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "core/net/SimpleLoader.h"
#include "engine/formats/FormatError.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "server/Connection.h"
#include "social/OxaSocApi.h"
#include "state/ServerSettings.h"

namespace game {
namespace {

/// Resolves with the server's reply; one that is no JSON reads as undefined.
Promise<Value> tellServer(const char* method, const Purchase& purchase) {
    const Value form = Value::object({{"method", method},
                                      {"receipt", purchase.receipt},
                                      {"signature", purchase.signature},
                                      {"user_id", OxaSocApi::KT_network_user_id()}});
    Connection::setIDs(form);
    return SimpleLoader::load(serverSettings().VERIFY_PURCHASE, form, "post", Settlement::VERIFY_TIMEOUT)
        .then([](const std::string& reply) {
            try {
                return parseJson(reply);
            } catch (const FormatError& error) {
                Log::w("[InAppPurchaseManger]", "Unreadable Verification", error.what());
                return Value();
            }
        });
}

} // namespace

Promise<> Settlement::settle(const Transaction& transaction, bool isRestore) {
    const std::string token = transaction.purchase.token;
    if (const auto running = _running.find(token); running != _running.end() && !running->second.settled())
        return running->second;

    const Deferred<> done;
    _running.insert_or_assign(token, done.promise());
    tellServer("purchase", transaction.purchase)
        .then(
            [=, this](const Value& reply) {
                const std::string status = reply["status"].toText();
                if (status == "ok" && reply["product"].toText() == transaction.purchase.id) {
                    // One that the server knows as finished was credited, perhaps on a storage that is gone.
                    if (reply["finished"].truthy()) {
                        finish(transaction);
                        done.resolve();
                    } else {
                        credit(transaction, isRestore, done);
                    }
                } else if (status == "ok" || status == "invalid") {
                    Log::e("[InAppPurchaseManger]", INVALID, transaction.purchase.id);
                    // Or the store would never sell the product again.
                    services().billing().consume(token);
                    Transactions::close(transaction);
                    done.reject(INVALID);
                } else {
                    done.reject(Reason::INTERNAL_ERROR);
                }
            },
            [done](const std::string& reason) { done.reject(reason); }, this);
    return done.promise();
}

void Settlement::credit(const Transaction& transaction, bool isRestore, const Deferred<>& done) {
    switch (Transactions::creditOnce(transaction, isRestore)) {
    case Transactions::Credit::Refused: return done.reject(NOT_CREDITED);
    // It stays open at the store and the server, which are then the only ones who remember it.
    case Transactions::Credit::Unwritten:
        Log::w("[InAppPurchaseManger]", "Purchase Not Stored", transaction.purchase.id);
        break;
    case Transactions::Credit::Done: finish(transaction); break;
    }
    done.resolve();
}

void Settlement::finish(const Transaction& transaction) {
    const Promise<Value> reported = tellServer("check_buy", transaction.purchase);
    // A purchase that the store fails to consume comes back in its inventory.
    const auto close = [=, this] { reported.then([transaction] { Transactions::close(transaction); }, nullptr, this); };
    services().billing().consume(transaction.purchase.token).then(close, close, this);
}

} // namespace game
