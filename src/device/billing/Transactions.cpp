#include "device/billing/Transactions.h"

#include "core/util/Utils.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/purchases/Goods.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"

namespace game {
namespace {

/// In a save: the orders credited to it. Each goes to the disk in one write with its coins, so that a process which
/// ends before it has kept its own books does not credit that order again.
constexpr const char* ORDERS = "credited_orders";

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

/// Unless the save has it already. False when the game cannot tell what was bought.
bool creditToSave(const Transaction& transaction, const Value& order, bool isRestore) {
    const auto& [purchase, target, params] = transaction;
    const Value stored = Saves::load(target)[ORDERS];
    const Value earlier = stored.isList() ? stored : Value::list();
    if (earlier.indexOf(order) >= 0)
        return true;

    Saves::save(Value::object({{ORDERS, earlier.copy().push(order)}}), target);
    if (Connection::addPurchasedItem(purchase.id, target, isRestore,
                                     Utils::extend({}, {params}).set(Goods::ORDER, order), purchase.test))
        return true;
    Saves::save(Value::object({{ORDERS, earlier}}), target);
    return false;
}

/// The settings too: a paid roll of the wheel lies there.
bool isOnDisk(const std::string& network) {
    Saves::writeAllSaves();
    return SharedManager::flush(Saves::PREFIX_SAVE_NAME + network) && SharedManager::flush(SharedManager::KEY_COOKIES);
}

} // namespace

Value Transactions::noteIntent(const std::string& itemID, const std::string& target, const Value& params) {
    const Value intents = read(SharedManager::TRANSACTION_ITEM_STAT, Value::object());
    const Value earlier = intents[itemID];
    intents.set(itemID, Value::object({{"target", target}, {"params", params}}));
    SharedManager::setSettings(SharedManager::KEY_COOKIES,
                               Value::object({{SharedManager::TRANSACTION_ITEM_STAT, intents},
                                              {SharedManager::TRANSACTION_LAST_TARGET, target}}));
    return earlier["sold"].truthy() ? Value() : earlier;
}

void Transactions::restoreIntent(const std::string& itemID, const Value& earlier) {
    if (earlier.isObject())
        write(SharedManager::TRANSACTION_ITEM_STAT,
              read(SharedManager::TRANSACTION_ITEM_STAT, Value::object()).set(itemID, earlier));
}

Transaction Transactions::open(const Purchase& purchase) {
    const Value list = read(SharedManager::TRANSACTIONS_LIST, Value::object());
    if (list.has(purchase.token))
        return transactionOf(purchase.token, list[purchase.token]);

    const Value intents = read(SharedManager::TRANSACTION_ITEM_STAT, Value::object());
    const Value intent = intents[purchase.id];
    if (intent.isObject())
        intent.set("sold", true);
    const Value target =
        intent["target"].orElse(read(SharedManager::TRANSACTION_LAST_TARGET, CurrentNetwork::network()));
    Transaction transaction{purchase, target.toText(), intent["params"]};
    list.set(purchase.token, recordOf(transaction));
    SharedManager::setSettings(
        SharedManager::KEY_COOKIES,
        Value::object({{SharedManager::TRANSACTIONS_LIST, list}, {SharedManager::TRANSACTION_ITEM_STAT, intents}}));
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

Transactions::Credit Transactions::creditOnce(const Transaction& transaction, bool isRestore) {
    const Purchase& purchase = transaction.purchase;
    const Value order = purchase.order.empty() ? purchase.token : purchase.order;
    const Value resolved = read(SharedManager::TRANSACTIONS_RESOLVED, Value::list());
    if (resolved.indexOf(order) >= 0)
        return Credit::Done;
    if (!creditToSave(transaction, order, isRestore))
        return Credit::UnknownItem;
    if (!isOnDisk(transaction.target))
        return Credit::Unwritten;
    write(SharedManager::TRANSACTIONS_RESOLVED, resolved.push(order));
    return Credit::Done;
}

} // namespace game
