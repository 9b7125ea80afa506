#include "server/purchases/Goods.h"

#include "core/log/Log.h"
#include "player/catalog/Booster.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "server/emulator/BoosterGrant.h"
#include "server/replies/UserMerge.h"

namespace game {
namespace {

constexpr int ACTION_COINS_COUNT = 100; ///< of a sell-out

enum class Kind { Unknown, CoinPack, FirstPack, StarterPack, SellOut, Wheel };

struct Product {
    Kind kind = Kind::Unknown;
    std::string id; ///< what follows the prefix
};

/// The longest first: one begins with another.
constexpr std::pair<std::string_view, Kind> PREFIXES[] = {
    {Connection::PREFIX_ORDER_COINS_PACK_ACTION, Kind::CoinPack},
    {Connection::PREFIX_ORDER_FIRST_PACK, Kind::FirstPack},
    {Connection::PREFIX_ORDER_COINS_PACK, Kind::CoinPack},
    {Connection::PREFIX_STARTER_PACK, Kind::StarterPack},
    {Connection::PREFIX_ORDER_SELL_OUT, Kind::SellOut},
    {Connection::PREFIX_WHEEL, Kind::Wheel},
};

Product productOf(const std::string& itemID) {
    for (const auto& [prefix, kind] : PREFIXES)
        if (itemID.starts_with(prefix))
            return {kind, itemID.substr(prefix.size())};
    return {};
}

std::optional<Goods> coinPackOf(const std::string& itemID, Kind kind, const Value& params) {
    const Value terms = params[Goods::TERMS].isObject() ? params[Goods::TERMS] : Goods::termsOf(itemID);
    if (!terms.isObject()) {
        Log::e(CONNECTION_LOG, "Error Add Purchased Item Unknown Pack", itemID);
        return std::nullopt;
    }
    const double coins = terms["count"].toNumber() + terms["bonus"].toNumber() + params["action"]["bonus"].toNumber();
    Goods goods{.coins = Value(coins).toInt(), .endsFirstPurchase = kind == Kind::FirstPack};
    if (kind == Kind::FirstPack)
        goods.boosters.push_back(Value(SeedPacksList::COINS_SALE_ID + terms["auto_id_"].toNumber()).toInt());
    return goods;
}

std::optional<Goods> starterPack() {
    constexpr int ID = ShopListItems::STARTER_PACK_2_ID;
    if (const Booster* pack = ShopListItems::getBoosterById(ID); pack && pack->boosters_pack().truthy())
        return Goods{.boosters = {ID}};
    Log::e(concat(CONNECTION_LOG, "::addBoosterPack - no boosters_pack, idItem = ", ID));
    return std::nullopt;
}

} // namespace

std::optional<Goods> Goods::of(const std::string& itemID, const Value& params) {
    std::optional<Goods> goods;
    switch (const Kind kind = productOf(itemID).kind) {
    case Kind::Unknown: Log::e(CONNECTION_LOG, "Error Add Purchased Item Empty Kind", itemID); break;
    case Kind::CoinPack:
    case Kind::FirstPack: goods = coinPackOf(itemID, kind, params); break;
    case Kind::StarterPack: goods = starterPack(); break;
    case Kind::SellOut: goods = Goods{.coins = ACTION_COINS_COUNT}; break;
    case Kind::Wheel: goods = Goods{.wheelRoll = true}; break;
    }
    if (const int booster = params["action"]["booster"].toInt(); goods && booster != 0)
        goods->boosters.push_back(booster);
    return goods;
}

Value Goods::termsOf(const std::string& itemID) {
    const Product product = productOf(itemID);
    const CoinPack* pack = product.kind == Kind::CoinPack    ? SeedPacksList::getListedPack(product.id)
                           : product.kind == Kind::FirstPack ? SeedPacksList::firstPurchaseItem()
                                                             : nullptr;
    return pack ? Value::object({{"count", pack->count}, {"bonus", pack->bonus}, {"auto_id_", pack->auto_id_}})
                : Value();
}

Value Goods::record() const {
    Value ids = Value::list();
    for (const int id : boosters)
        ids.push(id);
    Value record = Value::object({{"coins", coins}, {"boosters", ids}});
    return wheelRoll ? record.set("wheel", 1) : record;
}

Goods Goods::fromRecord(const Value& record) {
    Goods goods{.coins = record["coins"].toInt(), .wheelRoll = record["wheel"].truthy()};
    for (const Value& id : record["boosters"].items())
        goods.boosters.push_back(id.toInt());
    return goods;
}

void Goods::addToRewards(Value list) const {
    if (coins != 0)
        list.push(Value::object({{"type", "coins"}, {"count", coins}}));
    for (const int id : boosters)
        list.push(Value::object({{"type", "booster"}, {"id", id}, {"count", 1}}));
    if (wheelRoll)
        list.push(Value::object({{"type", "wheel"}, {"count", 1}}));
}

void Goods::addTo(Value save) const {
    if (save["user"].has("coins"))
        UserMerge::addCoins(save["user"], coins);
    for (const int id : boosters)
        BoosterGrant(id, 1).addTo(save);
    if (wheelRoll && save.has(Saves::WHEEL_BOUGHT))
        save.set(Saves::WHEEL_BOUGHT, save[Saves::WHEEL_BOUGHT].toInt() + 1.0);
}

} // namespace game
