#include "Listening.h"
#include "core/events/BodyEvent.h"
#include "core/net/NetworkChecker.h"
#include "kit/Outside.h"
#include "kit/Player.h"
#include "player/PlayerHost.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserLevels.h"
#include "state/CurrentNetwork.h"
#include "state/Dispatchers.h"

namespace game {
namespace {

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;
using Catalog = kit::PlayerTest;

template <class Items>
std::vector<int> idsOf(const Items& items) {
    std::vector<int> ids;
    for (const auto& item : items)
        ids.push_back(item->id());
    return ids;
}

TEST_F(Catalog, TheShopRunsByUnlockLevelPriceAndIdFromHighToLow) {
    const Value file = json(R"([{"id": 1, "need": 0, "price": 5}, {"id": 2, "need": 0, "price": "10"},
                                {"id": 3, "need": 0, "price": 5}, {"id": 4, "need": "7"}, {"id": 5, "need": 0},
                                {"id": 6, "type": "purchase"}])");
    const std::vector<Value> entries(file.items().begin(), file.items().end());
    ShopListItems::initList(entries);
    EXPECT_THAT(idsOf(ShopListItems::getListItems()), ElementsAre(2, 3, 1, 5, 4));
    replacePlayer(); // as at the start, when all are locked
    ShopListItems::initList(entries);
    EXPECT_THAT(idsOf(ShopListItems::getListItems()), ElementsAre(4, 2, 3, 1, 5));
}

TEST_F(Catalog, AnUnlockIsAnnouncedOnce) {
    std::vector<int> reported;
    playerHost().unlockFeature = [&](const std::string&, int id, const std::string&) { reported.push_back(id); };
    kit::givePlayer({.mirelLevel = 1004});
    EXPECT_FALSE(ShopListItems::isBoosterUnlocked(17));
    player().setMirelLevel(1005);
    EXPECT_TRUE(ShopListItems::isBoosterUnlocked(17));
    EXPECT_THAT(idsOf(ShopListItems::getBoostersByLevel(1005)), ElementsAre(1, 17));
    EXPECT_THAT(ShopListItems::getBoostersByLevel(1005), IsEmpty());
    EXPECT_THAT(reported, ElementsAre(1, 17));
}

TEST_F(Catalog, ASalePriceNeedsAnEndDateThatLiesAhead) {
    setWallClock(1'420'066'790'000, -60); // 23:59:50 on the last day of 2014, an hour east of Greenwich
    const std::pair<const char*, int> cases[] = {
        {R"({"action_end_date": "2014-12-31 24:00:00"})", 20},
        {R"({"action_end_date": "2014-12-31 23:59:00"})", 59},
        {R"({"action_end_date": "soon"})", 59},
        {R"({"action_left_time": 600})", 59},
        {R"({"action_end_date": "2015-01-01", "action_start_left": 5})", 59},
        {R"({"action_end_date": "2015-01-01", "action_limit_buy": 2, "buy_count": 2})", 59}};
    std::vector<Ref<Booster>> items;
    for (const auto& [terms, price] : cases) {
        items.push_back(make<Booster>(json(terms).set("price", "59").set("action_price", 20)));
        EXPECT_EQ(items.back()->getPrice(), price) << terms;
    }
    step(10'000);
    EXPECT_EQ(items[0]->getPrice(), 59);
}

TEST_F(Catalog, FacebooksSaleLowersOnlyThePacksAndOnlyThere) {
    SeedPacksList::setFbSale(Value::object({{"sale", 20}}));
    EXPECT_EQ(ShopListItems::getBoosterById(2)->getPrice(), 119);
    CurrentNetwork::setNetwork(CurrentNetwork::FBMOBILE);
    EXPECT_EQ(ShopListItems::getBoosterById(2)->getPrice(), 95);
    EXPECT_EQ(ShopListItems::getBoosterById(18)->getPrice(), 59);
}

TEST_F(Catalog, FirstPurchaseTermsEndWithTheirWindowOrThePurchase) {
    Value entry = json(R"({"price": 59, "expires": 7200, "first_buy": {"price": 29, "expires": 3600}})");
    const auto timed = make<Booster>(entry.copy().set("duration", 100));
    EXPECT_EQ(timed->chargedPrice(), 29);
    EXPECT_EQ(timed->expires(), 60);
    turnClock(100);
    EXPECT_EQ(timed->chargedPrice(), 59);
    EXPECT_EQ(timed->expires(), 2);

    const auto once = make<Booster>(entry.set("is_first_buy", true));
    EXPECT_EQ(once->chargedPrice(), 29);
    once->wasFirstBuy = true;
    EXPECT_EQ(once->chargedPrice(), 59);
}

TEST_F(Catalog, TheFirstPurchasePackHidesAListedOneAndOutlastsItsOffer) {
    const auto changes = listenTo(GLOBAL_DISPATCHER(), {SeedPacksList::FIRST_PURCHASE_CHANGED});
    SeedPacksList::initFirstPurchaseList(json(R"({"item_id": 1, "auto_id_": "2", "count": 77})"));
    EXPECT_EQ(SeedPacksList::getSeedPackById("1")->count, 77);
    EXPECT_EQ(SeedPacksList::getSeedPackById(2)->count, 77);
    EXPECT_EQ(SeedPacksList::getListedPack("1")->count, 25);
    EXPECT_EQ(SeedPacksList::getSeedPackById(""), nullptr);
    EXPECT_FALSE(SeedPacksList::isFirstPurchaseAllowed());
    player().setMirelLevel(1002);
    EXPECT_TRUE(SeedPacksList::isFirstPurchaseAllowed());
    SeedPacksList::initFirstPurchaseList(false);
    EXPECT_FALSE(SeedPacksList::isFirstPurchaseAllowed());
    EXPECT_NE(SeedPacksList::firstPurchaseItem(), nullptr);
    EXPECT_THAT(changes->takeTypes(), SizeIs(2));
}

TEST_F(Catalog, OnlyTheLastTimedPackOfASaleRunsOut) {
    const auto events = listenTo(GLOBAL_DISPATCHER(), {BodyEvent::COINS_ACTION_TICK, BodyEvent::COINS_ACTION_COMPLETE});
    const Value packs = json(R"([{"id": 1, "time_left": 1}, {"id": 2, "time_left": 2}])");
    SeedPacksList::initList(packs);
    step(3000);
    EXPECT_THAT(events->takeTypes(), IsEmpty());

    packs[0].set("action", 1);
    SeedPacksList::initList(packs);
    step(4000);
    EXPECT_THAT(events->takeTypes(), ElementsAre("coins_action_tick", "coins_action_tick", "coins_action_complete"));
    EXPECT_NE(SeedPacksList::getListedPack(1), nullptr);
    EXPECT_EQ(SeedPacksList::getListedPack(2), nullptr);
}

TEST_F(Catalog, TheDailyBonusNeedsASocialPlayerOnlineAndFarEnough) {
    SeedPacksList::initDailyBonus(json(R"({"time_unlock_bonus": 0, "active": 2})"));
    CurrentNetwork::setNetwork("fbm");
    player().setMirelLevel(1013);
    EXPECT_FALSE(SeedPacksList::isDailyBonus());
    kit::serve(NetworkChecker::DEFAULT_PING_URL, "ok");
    NetworkChecker::checkNetwork();
    step(10);
    EXPECT_TRUE(SeedPacksList::isDailyBonus());
    player().setMirelLevel(1012);
    EXPECT_FALSE(SeedPacksList::isDailyBonus());
    player().setMirelLevel(1013);
    CurrentNetwork::setNetwork("gpg");
    EXPECT_FALSE(SeedPacksList::isDailyBonus());
}

TEST_F(Catalog, LocationsHaveAnIndexAndANumber) {
    EXPECT_EQ(LocationList::levelOfLocation(40), 2);
    EXPECT_EQ(LocationList::checkLocationLevel(40), 3);
    EXPECT_EQ(LocationList::levelOfLocation(300), 15);
    EXPECT_EQ(LocationList::checkLocationLevel(300), 0);

    const Value file = kit::shippedConfig("locations_int");
    file["data"].set("max_level", 200).set("mirelworld_max_level", 31);
    LocationList::initList(file);
    EXPECT_EQ(LocationList::maxLocation(), 13);
    EXPECT_EQ(LocationList::maxlevel(), 195);
    EXPECT_EQ(LocationList::locationsMW().back().locId, 103);
    EXPECT_EQ(LocationList::locationsMW().back().to, 45);
}

TEST_F(Catalog, TheNextLocationOpensAfterTheWaitAtAWonLastLevel) {
    const auto opens = [](int level, bool won, bool stopped = false) {
        int calls = 0;
        playerHost().openLocation = [&] { ++calls; };
        kit::givePlayer({.level = level});
        if (won)
            UserLevels::addLevelWin(level, 1, 1);
        LocationList::setOpenLocationTimer(2);
        for (int second = 0; second < 5; ++second) {
            LocationList::checkStartOpenLocationTimer();
            step(1000);
            if (stopped)
                LocationList::setOpenLocationTimer(0);
        }
        return calls;
    };
    EXPECT_EQ(opens(30, true), 1);
    EXPECT_EQ(opens(30, false), 0);
    EXPECT_EQ(opens(30, true, true), 0);
    EXPECT_EQ(opens(45, true), 0); // it shares its id with the location before it
}

} // namespace
} // namespace game
