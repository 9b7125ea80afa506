// From a verified purchase to the save of whoever has paid.
#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/util/GameUtils.h"
#include "core/util/Utils.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/commands/Rewards.h"
#include "server/purchases/Purchases.h"
#include "server/replies/UserMerge.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/NetworkEvent.h"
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
    if (goods.wheelRoll)
        Rewards::addWheelRolls(1);
}

void creditAbsent(const Goods& goods, const std::string& account) {
    Log::i(CONNECTION_LOG, "Purchased Item Added To Save", account);
    Value save = Saves::load(account, false);
    save["user"].set("coins", save["user"]["coins"].toInt());
    if (!save["user_boosters"].isList())
        save.set("user_boosters", Value::list());
    save.set(Saves::WHEEL_BOUGHT, save[Saves::WHEEL_BOUGHT].toInt());
    goods.addTo(save);
    UserMerge::markPayer(save["user"], false);
    Saves::save(save, account);
}

/// What follows once the player has the goods, and the disk.
void tellPlayer(const Goods& goods) {
    if (goods.endsFirstPurchase) {
        SeedPacksList::initFirstPurchaseList(false);
        GLOBAL_DISPATCHER().dispatch(NetworkEvent(NetworkEvent::USER_PURCHASE_REAL_MONEY));
    }
    if (goods.wheelRoll)
        guarded([] { optionallyCall(connectionState().setRollBought); });
    Connection::queueSendSave();
}

/// False for an account that has the purchase already.
bool credit(const Goods& goods, const std::string& account, const std::string& order) {
    if (Purchases::contain(account, order))
        return false;
    const bool isCurrent = Accounts::isCurrent(account);
    {
        const Saves::Together together;
        isCurrent ? creditPlayer(goods) : creditAbsent(goods, account);
        Purchases::note(account, order, goods);
    }
    // The store hears next that the goods have arrived, and will never offer them again.
    Saves::writeAllSaves();
    if (isCurrent)
        tellPlayer(goods);
    return true;
}

} // namespace

Value Connection::withPurchaseTerms(const std::string& itemID, const Value& params) {
    return Utils::extend(
        {}, {params, Value::object({{Goods::TERMS, Goods::termsOf(itemID)}, {Goods::MISSED, Accounts::missed()}})});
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
    const std::string account = target.empty() ? Accounts::current() : target;
    const bool canCredit = goods && Accounts::hasSave(account);
    if (canCredit) {
        const std::string order = params[Goods::ORDER].toText(), missed = params[Goods::MISSED].toText();
        if (credit(*goods, account, order))
            guarded([&] { Stat::paymentInAppComplete(itemID, goods->coins, isTest); });
        if (!missed.empty() && Accounts::hasSave(missed))
            credit(*goods, missed, order);
    } else if (goods) {
        Log::w(CONNECTION_LOG, "Purchased Item Waits For Login", account);
    }
    GameUtils::activateGlobalTouch();
    SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_CROSSPROMO_PURCHASE,
                              ServerClock::getUnixTime());
    return canCredit;
}

} // namespace game
