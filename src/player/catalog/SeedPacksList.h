#pragma once

#include "player/catalog/CoinPack.h"

#include <vector>

namespace game {

/// The catalog of coin packs, and two offers that come with replies: the first purchase and the daily bonus. While a
/// timed pack runs out, BodyEvent::COINS_ACTION_TICK (with the seconds, an `int`) and then COINS_ACTION_COMPLETE are
/// sent on `GLOBAL_DISPATCHER()`.
class SeedPacksList {
public:
    SeedPacksList() = delete;

    static constexpr int COINS_SALE_ID = 1000;
    static constexpr int FIRST_PURCHASE_LEVEL = 1002;
    static constexpr int DAILY_BONUS_LEVEL = 1012; ///< the bonus begins above it

    /// On `GLOBAL_DISPATCHER()`: the offer came or went, and the map must refresh its buttons.
    static constexpr const char* FIRST_PURCHASE_CHANGED = "firstPurchaseChanged";

    // The packs. An id may be given as a text or as a number.
    /// Once, at the start, with "coins_packs". It also starts ActionsCoins.
    static void initList(const Value& packs);
    /// In the order of the file; empty before that was read.
    static const std::vector<Ref<CoinPack>>& getList();
    static CoinPack* getListedPack(const Value& id);
    /// The first-purchase pack, when either of its ids is this one; else the listed pack.
    static CoinPack* getSeedPackById(const Value& id);

    // Packs of a coin sale, for who has not bought them yet.
    static bool needActionPack();
    static bool hasActionPackForDonators();
    static bool bigActionPack();
    static void setBigActionPack(bool offered);

    // Facebook's sale of the shop's booster packs: {sale}, in percent. No server announces one, so the game never
    // calls `setFbSale`.
    static void setFbSale(const Value& record);
    static Value fbSaleData();
    static bool isFbSale() { return fbSaleData().isObject(); }

    // The first purchase.
    /// Null or false ends the offer, but its pack stays known.
    static void initFirstPurchaseList(const Value& pack);
    static CoinPack* firstPurchaseItem();
    static bool isFirstPurchase();
    /// It is on offer, and the player has come far enough.
    static bool isFirstPurchaseAllowed();

    // The daily bonus: {list, active, time_unlock_bonus}, as the server sent it.
    static void initDailyBonus(const Value& record);
    static Value dailyBonus();
    /// It can be taken now.
    static bool isDailyBonus();
    /// Another day has begun since it came, with a bonus of its own.
    static bool isDailyBonusOver();
};

} // namespace game
