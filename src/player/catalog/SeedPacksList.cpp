#include "player/catalog/SeedPacksList.h"

#include "core/events/BodyEvent.h"
#include "core/net/NetworkChecker.h"
#include "engine/base/RunState.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "player/User.h"
#include "player/actions/ActionsCoins.h"
#include "player/model/UserBoosters.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"
#include "state/ServerClock.h"

#include <algorithm>
#include <cstdlib>

namespace game {
namespace {

struct Packs : Object {
    /// Only a sale has a countdown, and of several timed packs only the last.
    void startCountdown() {
        counted = nullptr;
        timer->stop();
        for (const Ref<CoinPack>& pack : list)
            if (isAction && pack->time_left != 0)
                counted = pack;
        if (counted) {
            timer->on(Timer::TIMER, this, &Packs::countDown);
            timer->start();
        }
    }

    void countDown() {
        const int timeLeft = --counted->time_left;
        GLOBAL_DISPATCHER().dispatch(BodyEvent(BodyEvent::COINS_ACTION_TICK, timeLeft));
        if (timeLeft > 0)
            return;
        timer->stop();
        std::erase(list, std::exchange(counted, nullptr));
        isAction = false;
        GLOBAL_DISPATCHER().dispatch(BodyEvent(BodyEvent::COINS_ACTION_COMPLETE));
    }

    std::vector<Ref<CoinPack>> list;
    bool isAction = false;
    bool bigActionPack = false;
    Ref<CoinPack> counted;
    Ref<Timer> timer = make<Timer>(1000);

    Ref<CoinPack> firstPurchase;
    bool isFirstPurchase = false;
    Value dailyBonus;
    std::int64_t dailyBonusSince = 0; ///< on the server's clock
    std::int64_t dailyBonusLasts = 0; ///< seconds from then on
    Value fbSale;
};

Packs& state() {
    return runState<Packs>();
}

bool isId(const std::string& known, const Value& id) {
    return !known.empty() && id.looseEquals(known);
}

} // namespace

void SeedPacksList::initList(const Value& packs) {
    std::vector<Ref<CoinPack>>& list = state().list;
    list.clear();
    for (const Value& entry : packs.items())
        list.push_back(make<CoinPack>(entry));
    state().isAction = std::ranges::any_of(list, [](const auto& pack) { return pack->action; });
    state().bigActionPack = std::ranges::any_of(list, [](const auto& pack) { return pack->big_pack; });
    state().startCountdown();
    ActionsCoins::init();
}

const std::vector<Ref<CoinPack>>& SeedPacksList::getList() {
    return state().list;
}

CoinPack* SeedPacksList::getListedPack(const Value& id) {
    const auto found = std::ranges::find_if(getList(), [&](const auto& pack) { return isId(pack->id, id); });
    return found == getList().end() ? nullptr : found->get();
}

CoinPack* SeedPacksList::getSeedPackById(const Value& id) {
    CoinPack* first = firstPurchaseItem();
    return first && (isId(first->item_id, id) || isId(first->auto_id_, id)) ? first : getListedPack(id);
}

bool SeedPacksList::needActionPack() {
    return state().isAction && player().canBuyActionCoinsPack();
}

bool SeedPacksList::hasActionPackForDonators() {
    return state().isAction && bigActionPack() && player().canBuyBigActionCoinsPack();
}

bool SeedPacksList::bigActionPack() {
    return state().bigActionPack;
}

void SeedPacksList::setBigActionPack(bool offered) {
    state().bigActionPack = offered;
}

void SeedPacksList::setFbSale(const Value& record) {
    state().fbSale = record;
}

Value SeedPacksList::fbSaleData() {
    return state().fbSale;
}

void SeedPacksList::initFirstPurchaseList(const Value& pack) {
    state().isFirstPurchase = pack.isObject();
    if (pack.isObject())
        state().firstPurchase = make<CoinPack>(pack);
    GLOBAL_DISPATCHER().emit(FIRST_PURCHASE_CHANGED);
}

CoinPack* SeedPacksList::firstPurchaseItem() {
    return state().firstPurchase;
}

bool SeedPacksList::isFirstPurchase() {
    // It may have been made on another device.
    return state().isFirstPurchase &&
           !UserBoosters::hasBooster(COINS_SALE_ID + Value(firstPurchaseItem()->auto_id_).toInt());
}

bool SeedPacksList::isFirstPurchaseAllowed() {
    return isFirstPurchase() && player().mirel_level() >= FIRST_PURCHASE_LEVEL;
}

void SeedPacksList::initDailyBonus(const Value& record) {
    constexpr int DAY = 86'400;
    const std::int64_t now = ServerClock::getUnixTime(), wait = record["time_unlock_bonus"].toInt();
    state().dailyBonus = record;
    state().dailyBonusSince = now;
    // One that can be taken stands until the player's midnight.
    state().dailyBonusLasts = wait > 0 ? wait : DAY - (now - zoneOffsetMin() * 60) % DAY;
}

Value SeedPacksList::dailyBonus() {
    return state().dailyBonus;
}

bool SeedPacksList::isDailyBonus() {
    const Value bonus = dailyBonus();
    return bonus["time_unlock_bonus"].looseEquals(0) && !bonus["active"].looseEquals(0) &&
           player().mirel_level() > DAILY_BONUS_LEVEL && !CurrentNetwork::isNO() &&
           NetworkChecker::getNetworkAvailable();
}

bool SeedPacksList::isDailyBonusOver() {
    // Also back: the clock may have been ahead when the record came.
    const std::int64_t passed = std::abs(ServerClock::getUnixTime() - state().dailyBonusSince);
    return dailyBonus().isObject() && passed >= state().dailyBonusLasts;
}

} // namespace game
