// The events of coins, goods and real money.
#include "analytics/KeltoStatWrapper.h"
#include "analytics/Stat.h"
#include "analytics/transport/StatService.h"
#include "core/util/CurrencyFormatter.h"
#include "core/util/Utils.h"
#include "state/CachedSharedManager.h"
#include "state/SharedManager.h"

namespace game {
namespace {

constexpr const char* LAST_PURCHASES = "lastPurchases"; ///< the terms of those that were begun, by product

Value begunPurchases() {
    const Value stored = CachedSharedManager::getSetting(SharedManager::KEY_STAT, LAST_PURCHASES);
    return stored.isObject() ? stored : Value::object();
}

void reportResource(const char* action, int count, const Value& extra) {
    KeltoStatWrapper::trackCustomExtended(KeltoStat::UNI, action, count, KeltoStatWrapper::NONE, {}, extra);
}

void reportCurrencyShop(const char* action) {
    KeltoStatWrapper::trackCustom(KeltoStat::BUY_HARD_CURRENCY, action);
}

void reportShopEntered(const char* shop) {
    StatService::toDeltaDNA("shopEntered", Value::object({{"shop", shop}}));
}

} // namespace

void Stat::resourceAdded(Text from, Text resource, int count, bool isFree) {
    reportResource(KeltoStat::RESOURCE_ADD, count,
                   Value::object({{"add3", resource}, {"add4", from}, {"add5", isFree ? "free" : "paid"}}));
}

void Stat::resourceSpent(Text from, Text resource, int count) {
    reportResource(KeltoStat::RESOURCE_SPEND, count, Value::object({{"add3", resource}, {"add4", from}}));
}

void Stat::paymentVirtualComplete(Text from, Text itemId, int price, int amount) {
    const Value fields = Value::object({{"from", from}, {"item", itemId}, {"coins", price}, {"amount", amount}});
    StatService::toKelto("coinsSpent", fields);
    StatService::toDeltaDNA("coinsSpent", fields);
}

void Stat::coinsNoneLeft() {
    StatService::toAppEvents("SPENT_CREDITS", Value::object({{"CONTENT_TYPE", "Coins"}, {"CONTENT_ID", "Coins"}}));
}

void Stat::shopWindowOpen() {
    reportShopEntered("BOOSTERS");
}

void Stat::buyCurrencyWindowOpen() {
    reportCurrencyShop(KeltoStat::OPEN_POPUP_BUY_HARD_CURRENCY);
    reportShopEntered("CURRENCY");
}

void Stat::buyCurrencyWindowClick() {
    reportCurrencyShop(KeltoStat::BUY_HARD_CURRENCY);
}

void Stat::buyCurrencyComplete() {
    reportCurrencyShop(KeltoStat::ORDER_COMPLETE);
}

void Stat::buyCurrencyCancel() {
    reportCurrencyShop(KeltoStat::ORDER_CANCEL);
}

void Stat::buyCurrencyError() {
    reportCurrencyShop(KeltoStat::ORDER_ERROR);
}

void Stat::paymentFirstPurchase() {
    KeltoStatWrapper::trackCustom("buy_promo", KeltoStat::BUTT_CLICK);
}

void Stat::paymentInAppStart(Text itemId, double price, Text currency, Text from) {
    const Value terms = Value::object(
        {{"price", price}, {"currency", CurrencyFormatter::replaceSymbolToISO4217(currency)}, {"from", from}});
    CachedSharedManager::setSetting(SharedManager::KEY_STAT, LAST_PURCHASES, begunPurchases().set(itemId, terms));
}

void Stat::paymentInAppComplete(Text itemId, int amount, bool isTest) {
    Value begun = begunPurchases();
    const Value terms = begun[itemId];
    if (begun.remove(itemId))
        CachedSharedManager::setSetting(SharedManager::KEY_STAT, LAST_PURCHASES, begun);
    if (isTest)
        return;
    const Value fields = Utils::extend(Value::object({{"item", itemId}, {"coins", amount}}), {terms});
    StatService::toKelto("payment", fields);
    StatService::toDeltaDNA("payment", fields);
}

} // namespace game
