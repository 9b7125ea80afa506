#include "server/emulator/ServerCommands.h"

#include "core/log/Log.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/Booster.h"
#include "player/catalog/CraftItemData.h"
#include "player/catalog/CraftResources.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserCraftItems.h"
#include "player/saves/Lives.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/commands/Rewards.h"
#include "server/emulator/BoosterGrant.h"
#include "server/replies/UserMerge.h"

#include <algorithm>

namespace game {
namespace {

void saveUser(const Value& user) {
    Saves::save(Value::object({{"user", user}}));
}

/// A reply with these fields of the save as it is now.
Value replyWith(std::initializer_list<const char*> fields) {
    const Value save = Saves::load("", false);
    Value reply = Value::object();
    for (const char* field : fields)
        reply.set(field, save[field]);
    return reply;
}

Value notEnoughCoins(const Value& user) {
    Log::w(ServerCommands::LOG_CH, "Not Enough Coins To Buy Item", user["coins"]);
    return Value::object({{"error", "Not Enough Coins"}});
}

bool canPay(const Value& user, double price) {
    return price <= 0 || user["coins"].toNumber() >= price;
}

/// Undefined when the list has no record of that item.
Value resourceOf(const Value& resources, const Value& id) {
    for (const Value& record : resources.items())
        if (record.isObject() && record["id"].looseEquals(id))
            return record;
    return {};
}

void increase(Value object, const char* field, double amount) {
    object.set(field, object[field].toNumber() + amount);
}

bool hasNeededResources(const Value& resources, const Value& needs) {
    for (const Value& need : needs.items()) {
        if (!need.isObject()) {
            Log::w(ServerCommands::LOG_CH, "Building Withdraw Resource Unknown");
            continue;
        }
        const int available = resourceOf(resources, need["id"])["count"].toInt();
        if (available < need["count"].toInt()) {
            Log::w(ServerCommands::LOG_CH, "Building Withdraw Not Enough Resource", need["id"], available,
                   need["count"]);
            return false;
        }
    }
    return true;
}

void withdrawNeedResources(const Value& resources, const Value& needs) {
    for (const Value& need : needs.items())
        if (const Value record = resourceOf(resources, need["id"]); need.isObject() && record.isObject())
            increase(record, "count", -need["count"].toNumber());
}

/// What a new building does to the user. It is among the save's resources already.
void applyBuildingBonus(const Value& save, const Value& bonus) {
    Value user = save["user"];
    if (bonus.has(CraftItemData::BONUS_MAX_LIFE))
        user.set("life", Saves::getUserMaxLivesFromSave(save));
    if (bonus.has(CraftItemData::BONUS_LIFE_RESTORE)) // the running wait follows from the buildings at every load
        increase(user, "life_restore_time_reduction", -bonus[CraftItemData::BONUS_LIFE_RESTORE].toNumber());
    if (bonus.has(CraftItemData::BONUS_MOVE))
        increase(user, "play_move_bonus", bonus[CraftItemData::BONUS_MOVE].toInt());
    if (bonus.has(CraftItemData::BONUS_TIME))
        increase(user, "play_time_bonus", bonus[CraftItemData::BONUS_TIME].toInt());
}

/// A running subscription lasts at least that long from now; without one, a new one begins.
void giveVipDays(double days) {
    constexpr double SECONDS_PER_DAY = 86'400;
    const int seconds = Value(days * SECONDS_PER_DAY).toInt();
    if (UserBooster* vip = UserBoosters::getVIP()) {
        if (vip->isTime() && vip->timeLeftSec() < seconds)
            UserBoosters::addToBooster(vip->id(), 1, seconds);
    } else {
        UserBoosters::addToBooster(ShopListItems::VIP_SUBSCRIPTION_3_DAY, 1, seconds);
        Rewards::postVipNotice(ShopListItems::VIP_SUBSCRIPTION_3_DAY);
    }
}

} // namespace

Value ServerCommands::emulateNewGame() {
    Log::i(LOG_CH, "New Game");
    const Value save = Saves::load("", false);
    Value user = save["user"];
    const int life = user["life"].toInt();
    // With full lives, the refill of the one that is taken now begins now.
    if (life == Saves::getUserMaxLivesFromSave(save))
        Lives::fill(user, life);
    if (!UserBoosters::hasBooster(ShopListItems::AMULET_OF_LIFE))
        user.set("life", std::max(life, 1) - 1);
    saveUser(user);
    return Value::object(
        {{"life", user["life"]}, {"my_time", user["my_time"]}, {"life_restored_sec", user["life_restored_sec"]}});
}

Value ServerCommands::emulateAddCoins(int count, bool isPaid) {
    Log::i(LOG_CH, "Add Coins", count);
    // The game server learns of coins only from the whole save.
    Connection::setSocNetLost();
    const Value user = Saves::load()["user"];
    const Value before = user["coins"];
    UserMerge::addCoins(user, count);
    if (isPaid)
        UserMerge::markPayer(user, true);
    Log::i(LOG_CH, "User Coins Changed", before, user["coins"]);
    saveUser(user.copy());
    return user;
}

Value ServerCommands::emulateBuyBooster(int id, int amount, bool getForFree) {
    Log::i(LOG_CH, "Start Emulate Buy Booster", id, "x", amount, getForFree ? "Free" : "For Coins");
    const Booster* booster = ShopListItems::getBoosterById(id);
    if (booster)
        Log::i(LOG_CH, "Booster To Buy Found", booster);

    if (!getForFree) {
        const Value user = Saves::load("", false)["user"];
        if (!booster || !canPay(user, booster->chargedPrice()))
            return notEnoughCoins(user);
        UserMerge::addCoins(user, -std::max(booster->chargedPrice(), 0));
        saveUser(user);
        if (booster->isSale())
            ActionsBoosters::buyBooster(id);
    }
    BoosterGrant(id, amount).giveToPlayer();
    return replyWith({"user", "user_boosters"});
}

Value ServerCommands::emulateBuyCraftItem(const std::string& id, bool getForFree, bool fake, int count) {
    const int paidCount = count == DEFAULT_COUNT ? 1 : count;
    Log::i(LOG_CH, "Start Emulate Buy Craft Item", id, "x", paidCount, getForFree ? "Free" : "For Coins",
           fake ? "Fake" : "Normal");
    const CraftItemData* item = ShopListItems::getCraftItem(id);
    if (!item) {
        Log::e(LOG_CH, "Error Unknown Craft Item", id);
        return Value::object({{"error", "Unknown Craft Item"}});
    }

    Value save = Saves::load("", false);
    if (!save["resources"].isList())
        save.set("resources", Value::list());
    if (!getForFree) {
        const double price = static_cast<double>(item->getPrice()) * paidCount;
        if (!canPay(save["user"], price) || !hasNeededResources(save["resources"], item->need()))
            return notEnoughCoins(save["user"]);
        UserMerge::addCoins(save["user"], -std::max(price, 0.0));
        withdrawNeedResources(save["resources"], item->need());
    }

    const int added = fake ? 1 : count == DEFAULT_COUNT ? item->getCount() : count;
    addResource(save["resources"], id, added);
    UserCraftItems::setCount(id, added);
    const bool isBuilding = item->type() == CraftItemData::TYPE_BUILDING;
    if (isBuilding) {
        Log::i(LOG_CH, "Emulate Buy Craft Item Is Building");
        applyBuildingBonus(save, item->bonus());
    }
    Log::i(LOG_CH, "Emulate Buy Craft Item Added", id, added);
    Saves::save(save);

    if (!isBuilding || !item->bonus().has(CraftItemData::BONUS_VIP))
        return replyWith({"user", "resources"});
    giveVipDays(item->bonus()[CraftItemData::BONUS_VIP].toNumber());
    return replyWith({"user", "resources", "user_boosters"});
}

void ServerCommands::addResource(Value resources, const Value& id, int count) {
    if (const Value held = resourceOf(resources, id); held.isObject())
        increase(held, "count", count);
    else if (const Value known = CraftResources::getResource(id); known.isObject())
        resources.push(known.copy().set("count", count));
    else
        Log::w(LOG_CH, "No Craft Item Object Resource Found", id);
}

} // namespace game
