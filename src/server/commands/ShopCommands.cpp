// Coins, and what they buy: boosters, craft items and rolls of the wheels.
#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/net/Reason.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/catalog/CraftItemData.h"
#include "player/catalog/ShopListItems.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/WheelOfFortune.h"
#include "server/commands/Rewards.h"
#include "server/path/CommandPath.h"
#include "server/replies/ReplyMerge.h"
#include "server/replies/UserMerge.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"

namespace game {
namespace {

constexpr const char* NOT_ENOUGH_COINS = "Purchase Failed Not Enough Coins";

/// A purchase for coins, as the statistics hear of it.
struct Sale {
    std::string from;
    std::string item;
    int price = 0;
    int count = 0;
};

/// Runs the command behind a spinner.
void buy(const char* command, const Value& params, const char* completeLine, Sale sale, OnDone onDone,
         OnError onError) {
    BackLoading::addSpinner(1, 0.1, command);
    const auto onBought = [completeLine, sale = std::move(sale), onDone = std::move(onDone)] {
        BackLoading::removeSpinner();
        Log::i(CONNECTION_LOG, completeLine, sale.item);
        Stat::paymentVirtualComplete(sale.from, sale.item, sale.price, sale.count);
        Stat::resourceAdded(sale.from, sale.item, sale.count, false);
        onDone();
    };
    const auto onFailed = [onError = std::move(onError)](const std::string& reason) {
        BackLoading::removeSpinner();
        onError(reason);
    };
    CommandPath::performServerCommand(command, params, CommandPath::EMULATOR_ONLY, {onBought, onFailed});
}

/// False when the player cannot pay.
bool buyBoosterNow(const Booster& booster, const std::string& statFrom, const OnDone& onDone, const OnError& onError) {
    const int id = booster.id();
    if (!player().canBuy(booster.chargedPrice()))
        return false;
    const auto onBought = [id, onDone] {
        Rewards::postVipNotice(id);
        onDone();
    };
    buy("buy_booster", Value::object({{"id", id}}), "Booster Purchase Complete",
        {statFrom, concat("booster_", id), booster.chargedPrice(), booster.getCount()}, onBought, onError);
    return true;
}

void rollMine(const char* command, CommandPath::Mode mode, const Value& data, Connection::OnValue onDone,
              OnError onError) {
    const auto rolled = [](const Value& reply) { return reply["rolled"]; };
    CommandPath::performServerCommand(command, data, mode, {std::move(onDone), std::move(onError), rolled});
}

} // namespace

void Connection::sendAddCoins(int count, Answer<bool> callback, bool isPaid, Object* owner) {
    Log::i(CONNECTION_LOG, "Start Add Coins", count);
    const Value save = Saves::load();
    if (isPaid)
        UserMerge::markPayer(save["user"], true);
    Saves::save(save);

    callback = callback.ownedBy(owner);
    const auto takeCoins = [](const Value& reply) {
        User::setLockUpdateUserCoins(false);
        ReplyMerge::mergeUser(Saves::load("", false)["user"]);
        return reply;
    };
    const auto onFailed = [callback] {
        User::setLockUpdateUserCoins(false);
        callback(false);
    };
    User::setLockUpdateUserCoins(true);
    CommandPath::performServerCommand(
        "addCoins", Value::object({{"coins", count}, {"user", Value::object({{"is_paid", player().is_paid}})}}),
        CommandPath::EMULATOR_OPTIONALLY, {[callback] { callback(true); }, onFailed, takeCoins});
}

void Connection::emulateSpendMoney(int amount, Answer<bool> callback, Object* owner) {
    Log::i(CONNECTION_LOG, "Withdraw", amount);
    if (!player().canBuy(amount))
        return Log::w(CONNECTION_LOG, "Abort Withdraw Coins Not Enough");
    sendAddCoins(-amount, std::move(callback), false, owner);
    const Value save = Saves::load("", false);
    processResponseObject(Value::object({{"user", save["user"]}, {"user_boosters", save["user_boosters"]}}), true);
}

bool Connection::buyBoosterForSeeds(const Booster& booster, OnDone onDone, OnError onError, const std::string& statFrom,
                                    Object* owner) {
    Log::i(CONNECTION_LOG, "Booster Purchase Start", booster);
    onDone = onDone.ownedBy(owner);
    onError = onError.ownedBy(owner);
    if (buyBoosterNow(booster, statFrom, onDone, onError))
        return true;

    Log::i(CONNECTION_LOG, NOT_ENOUGH_COINS);
    if (tutorialState().onScreen || DialogManager::isPending(Dialogs::PopupBuyCoins))
        return false;
    Log::i(CONNECTION_LOG, "Need Show Buy Coins Dialog From Booster Purchase");
    const int price = booster.chargedPrice();
    const auto tryAgain = [id = booster.id(), price, statFrom, onDone, onError] {
        const Booster* wanted = ShopListItems::getBoosterById(id);
        if (wanted && wanted->chargedPrice() <= price) // or its sale has ended meanwhile
            buyBoosterNow(*wanted, statFrom, onDone, onError);
    };
    DialogManager::showDialog(Dialogs::PopupBuyCoins({.needCoins = price, .closeCallback = tryAgain}));
    return false;
}

void Connection::addBooster(int boosterID, int boosterCount, bool isFree) {
    CommandPath::performServerCommand(
        "buy_booster", Value::object({{"id", boosterID}, {"getForFree", isFree}, {"amount", boosterCount}}),
        CommandPath::EMULATOR_ONLY, {.onDone = [boosterID] { Rewards::postVipNotice(boosterID); }});
}

void Connection::addBoosterPack(int id) {
    const Booster* pack = ShopListItems::getBoosterById(id);
    if (pack && pack->boosters_pack().truthy())
        addBooster(id, 1, true);
    else
        Log::e(concat(CONNECTION_LOG, "::addBoosterPack - no boosters_pack, idItem = ", id));
}

void Connection::buyCraftItemForSeeds(const CraftItemData& craftItem, int count, OnDone onDone,
                                      const std::string& statFrom, OnError onError, Object* owner) {
    Log::i(CONNECTION_LOG, "Craft Item Purchase Start", craftItem, count);
    const double price = static_cast<double>(craftItem.getPrice()) * std::max(count, 1);
    if (!player().canBuy(price)) {
        Log::i(CONNECTION_LOG, NOT_ENOUGH_COINS);
        return onError("Not Enough Coins");
    }
    const Value params = Value::object({{"id", craftItem.id()},
                                        {"getForFree", false},
                                        {"amount", 0},
                                        {"fake", false},
                                        {"craft", true},
                                        {"countItem", count}});
    buy("buy_item", params, "Craft Item Purchase Complete",
        {statFrom, "item_" + craftItem.id(), Value(price).toInt(), count > 0 ? count : craftItem.getCount()},
        onDone.ownedBy(owner), onError.ownedBy(owner));
}

void Connection::buildItem(const Value& params, OnDone callback, Object* owner, OnError onError) {
    ReplyMerge::setBuildCallback(callback.ownedBy(owner));
    onError = onError.ownedBy(owner);
    // The server pays with the coins and resources of the save that goes along, so they cannot be spent meanwhile.
    BackLoading::addSpinner(1, 0.1, "buy_item");
    const auto onFailed = [onError](const std::string& reason) {
        BackLoading::removeSpinner();
        onError(reason);
    };
    const auto onReply = [onError](const std::string& text) {
        BackLoading::removeSpinner();
        const ReplyMerge::Result merged = ReplyMerge::parseResponse(text);
        if (!merged || merged.reply["buy_status"].asText() != "ok")
            onError(merged.error.value_or("Not Built"));
    };
    setSocNetLost();
    CommandPath::sendCommand("buy_item", params, onReply, onFailed);
}

void Connection::wheel(const Value& data, OnValue onDone, OnError onError) {
    Log::i(CONNECTION_LOG, "Wheel", data);
    Value prize;
    try {
        prize = WheelOfFortune::rollWheel();
    } catch (const std::exception& error) {
        Log::e(CONNECTION_LOG, "Error Roll Wheel", error);
        return onError(Reason::INTERNAL_ERROR);
    }
    onDone(prize);
}

void Connection::wheelMine(const Value& data, OnValue onDone, OnError onError, Object* owner) {
    rollMine("wheel_mine", CommandPath::EMULATOR_OPTIONALLY, data, onDone.ownedBy(owner), onError.ownedBy(owner));
}

void Connection::wheelMineFriendRetry(const Value& data, OnValue onDone, OnError onError, Object* owner) {
    rollMine("wheel_mine_friend_rolled", CommandPath::EMULATOR_NO, data, onDone.ownedBy(owner), onError.ownedBy(owner));
}

} // namespace game
