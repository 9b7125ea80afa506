#include "device/billing/Transactions.h"

#include "core/util/Utils.h"
#include "engine/formats/Json.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/purchases/Goods.h"
#include "state/SharedManager.h"

namespace game {
namespace {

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

std::string Transactions::payloadOf(const std::string& target, const Value& params) {
    return writeJson(Value::object({{"target", target}, {"params", params}}));
}

Transaction Transactions::open(const Purchase& purchase) {
    Value list = read(SharedManager::TRANSACTIONS_LIST, Value::object());
    if (list.has(purchase.token))
        return transactionOf(purchase.token, list[purchase.token]);

    const Value begun = tryParseJson(purchase.payload).value_or(nullptr);
    const Transaction transaction{purchase, begun["target"].orElse(Accounts::current()).toText(), begun["params"]};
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
    Value list = read(SharedManager::TRANSACTIONS_LIST, Value::object());
    if (list.remove(transaction.purchase.token))
        write(SharedManager::TRANSACTIONS_LIST, list);
}

Transactions::Credit Transactions::creditOnce(const Transaction& transaction, bool isRestore) {
    const auto& [purchase, target, params] = transaction;
    const Value order = purchase.order.empty() ? purchase.token : purchase.order;
    Value resolved = read(SharedManager::TRANSACTIONS_RESOLVED, Value::list());
    if (resolved.indexOf(order) >= 0)
        return Credit::Done;
    if (!Connection::addPurchasedItem(purchase.id, target, isRestore,
                                      Utils::extend({}, {params}).set(Goods::ORDER, order), purchase.test))
        return Credit::Refused;
    if (!Saves::writeAllSaves())
        return Credit::Unwritten;
    write(SharedManager::TRANSACTIONS_RESOLVED, resolved.push(order));
    return Credit::Done;
}

} // namespace game
