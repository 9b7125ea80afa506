// From a verified purchase to the save of the network that it was made for.
#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/util/GameUtils.h"
#include "core/util/Utils.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/path/CommandPath.h"
#include "server/purchases/Purchases.h"
#include "server/replies/UserMerge.h"
#include "state/CachedSharedManager.h"
#include "state/CurrentNetwork.h"
#include "state/ServerClock.h"
#include "state/SharedManager.h"

namespace game {
namespace {

void creditPlayer(const Goods& goods) {
    if (CurrentNetwork::isNO()) {
        Log::i(CONNECTION_LOG, "Purchased Item Added To Save");
        const Value save = Saves::load("", false);
        UserMerge::addCoins(save["user"], goods.coins);
        UserMerge::markPayer(save["user"], true);
        Saves::save(save);
        player().setCoins(save["user"]["coins"].toInt());
    } else {
        Connection::sendAddCoins(goods.coins, nullptr, true);
    }
    for (const int id : goods.boosters)
        Connection::addBooster(id, 1, true);
}

void creditOtherNetwork(const Goods& goods, const std::string& network) {
    Log::i(CONNECTION_LOG, "Purchased Item Added To Save", network);
    const Value save = Saves::load(network, false);
    save["user"].set("coins", save["user"]["coins"].toInt());
    if (!save["user_boosters"].isList())
        save.set("user_boosters", Value::list());
    goods.addTo(save);
    UserMerge::markPayer(save["user"], false);
    Saves::save(save, network);
}

/// The mark is true for one roll, and their number when a further one arrives before the wheel has turned. It lies
/// apart from the save, so its order is written with it: a crediting that was cut off between the two is repeated.
void markRollBought(const std::string& network, const Value& order) {
    const Value settings = CachedSharedManager::getData(SharedManager::KEY_COOKIES);
    const Value stored = settings[SharedManager::WHEEL_ORDERS];
    const Value orders = stored.isList() ? stored.copy() : Value::list();
    if (orders.indexOf(order) >= 0)
        return;
    if (order.truthy())
        orders.push(order);

    const std::string field = SharedManager::WHEEL_BOUGHT + network;
    const int waiting = settings[field].toInt();
    CachedSharedManager::setData(SharedManager::KEY_COOKIES,
                                 Value::object({{SharedManager::WHEEL_ORDERS, orders}})
                                     .set(field, waiting > 0 ? Value(waiting + 1.0) : Value(true)));
}

void credit(const Goods& goods, const std::string& network, const Value& order) {
    const bool isCurrent = network == CurrentNetwork::network();
    if (isCurrent)
        creditPlayer(goods);
    else
        creditOtherNetwork(goods, network);
    Purchases::note(network, order.toText(), goods);
    // The next login finds the goods too.
    if (const std::string missed = Accounts::missed(); isCurrent && !missed.empty()) {
        creditOtherNetwork(goods, missed);
        Purchases::note(missed, order.toText(), goods);
    }
    if (goods.wheelRoll)
        markRollBought(network, order);

    // The store hears next that the goods have arrived, and will never offer them again. The save comes last: it
    // carries the billing's note that this purchase is done.
    CachedSharedManager::forceFlushShared();
    Saves::writeAllSaves();

    if (goods.endsFirstPurchase && isCurrent)
        SeedPacksList::initFirstPurchaseList(false);
    if (goods.wheelRoll)
        guarded([&] { optionallyCall(connectionState().setRollBought, network); });
}

} // namespace

Value Connection::withPurchaseTerms(const std::string& itemID, const Value& params) {
    return Utils::extend({}, {params, Value::object({{Goods::TERMS, Goods::termsOf(itemID)}})});
}

bool Connection::addPurchasedItem(const std::string& itemID, const std::string& target, bool isRestore,
                                  const Value& params, bool isTest) {
    Log::i(CONNECTION_LOG, "Adding Purchased Item", itemID, "Network", target, "Restored", isRestore, "Test", isTest,
           "Params", params);
    if (itemID.empty()) {
        Log::e(CONNECTION_LOG, "Error Add Purchased Item Empty");
        return false;
    }
    const std::optional<Goods> goods = Goods::of(itemID, params);
    if (goods) {
        guarded([&] { Stat::paymentInAppComplete(itemID, goods->coins, isTest); });
        credit(*goods, target.empty() ? CurrentNetwork::network() : target, params[Goods::ORDER]);
    }
    GameUtils::activateGlobalTouch();
    SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_CROSSPROMO_PURCHASE,
                              ServerClock::getUnixTime());
    return goods.has_value();
}

} // namespace game
