#include "device/billing/Transactions.h"

#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"

namespace game {
namespace {

/// In a save: the last order credited to it. It goes to the disk in one write with the coins, so that a process which
/// ends before it has kept its own books does not credit that order again.
constexpr const char* LAST_ORDER = "last_order";

Value read(const char* field, const Value& fallback) {
    const Value value = SharedManager::getSetting(SharedManager::KEY_COOKIES, field);
    return value.type() == fallback.type() ? value : fallback;
}

void write(const char* field, const Value& value) {
    SharedManager::setSetting(SharedManager::KEY_COOKIES, field, value);
}

Value recordOf(const Transaction& transaction) {
    const Purchase& purchase = transaction.purchase;
    return Value::object({{"id", purchase.id},
                          {"receipt", purchase.receipt},
                          {"signature", purchase.signature},
                          {"order", purchase.order},
                          {"test", purchase.test},
                          {"target", transaction.target},
                          {"params", transaction.params}});
}

Transaction transactionOf(const std::string& token, const Value& record) {
    return {{record["id"].toText(), token, record["receipt"].toText(), record["signature"].toText(),
             record["order"].toText(), record["test"].truthy()},
            record["target"].toText(),
            record["params"]};
}

} // namespace

void Transactions::noteIntent(const std::string& itemID, const std::string& target, const Value& params) {
    const Value intents = read(SharedManager::TRANSACTION_ITEM_STAT, Value::object());
    intents.set(itemID, Value::object({{"target", target}, {"params", params}}));
    SharedManager::setSettings(SharedManager::KEY_COOKIES,
                               Value::object({{SharedManager::TRANSACTION_ITEM_STAT, intents},
                                              {SharedManager::TRANSACTION_LAST_TARGET, target}}));
}

Transaction Transactions::open(const Purchase& purchase) {
    const Value list = read(SharedManager::TRANSACTIONS_LIST, Value::object());
    if (list.has(purchase.token))
        return transactionOf(purchase.token, list[purchase.token]);

    const Value intent = read(SharedManager::TRANSACTION_ITEM_STAT, Value::object())[purchase.id];
    const Value target =
        intent["target"].orElse(read(SharedManager::TRANSACTION_LAST_TARGET, CurrentNetwork::network()));
    Transaction transaction{purchase, target.toText(), intent["params"]};
    write(SharedManager::TRANSACTIONS_LIST, list.set(purchase.token, recordOf(transaction)));
    return transaction;
}

std::vector<Transaction> Transactions::unfinished() {
    std::vector<Transaction> transactions;
    for (const auto& [token, record] : read(SharedManager::TRANSACTIONS_LIST, Value::object()).entries())
        transactions.push_back(transactionOf(token, record));
    return transactions;
}

void Transactions::close(const Transaction& transaction) {
    const Value list = read(SharedManager::TRANSACTIONS_LIST, Value::object());
    if (list.remove(transaction.purchase.token))
        write(SharedManager::TRANSACTIONS_LIST, list);
}

bool Transactions::creditOnce(const Transaction& transaction, bool isRestore) {
    const auto& [purchase, target, params] = transaction;
    const Value order = purchase.order.empty() ? purchase.token : purchase.order;
    const Value resolved = read(SharedManager::TRANSACTIONS_RESOLVED, Value::list());
    if (resolved.indexOf(order) >= 0)
        return true;

    const Value lastOrder = Saves::load(target, false)[LAST_ORDER];
    if (lastOrder != order) {
        // The one before may be known from this mark alone.
        if (lastOrder.isText() && resolved.indexOf(lastOrder) < 0)
            write(SharedManager::TRANSACTIONS_RESOLVED, resolved.push(lastOrder));
        Saves::load(target);
        Saves::save(Value::object({{LAST_ORDER, order}}), target);
        if (!Connection::addPurchasedItem(purchase.id, target, isRestore, params, purchase.test)) {
            Saves::save(Value::object({{LAST_ORDER, lastOrder}}), target);
            return false;
        }
    }
    write(SharedManager::TRANSACTIONS_RESOLVED, resolved.push(order));
    return true;
}

} // namespace game
