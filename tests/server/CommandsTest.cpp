#include "engine/io/StorageWatch.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/CraftItemData.h"
#include "player/catalog/CraftResources.h"
#include "server/ClientTest.h"
#include "server/emulator/ServerEmulator.h"
#include "state/SharedManager.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"

#include <set>

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Levels = LocalTest;

TEST_F(Levels, TheFirstRuleThatMatchesEndsALevel) {
    const struct {
        const char* name;
        int lives, id;
        bool won;
        int livesAfter, level, mirelLevel, wait;
    } cases[] = {
        {"the next of Mirel's world", 5, 1005, true, 5, 7, 1006, 0},
        {"the next of the first world", 3, 7, true, 3, 8, 1005, 1200},
        {"an old one", 3, 1002, true, 3, 7, 1005, 1200},
        {"a mine's", 5, 10'001, true, 5, 7, 1005, 0},
        {"one that was not reached", 3, 1009, true, 2, 7, 1005, 1200},
        {"lost from full lives", 5, 1005, false, 4, 7, 1005, 1800},
        {"lost during a refill", 3, 1005, false, 2, 7, 1005, 1200},
        {"lost without a life", 0, 1005, false, 0, 7, 1005, 1200},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.name);
        kit::givePlayer({.mirelLevel = 1005, .level = 7, .lives = expected.lives});
        servers->forgetCalls();
        servers->fail(Service::SaveBackend, Fault::ServerError);
        start();
        step(0);
        EXPECT_EQ(player().life(), std::max(expected.lives - 1, 0));
        wait(600);
        end(expected.id, expected.won);
        step(0);
        EXPECT_EQ(player().life(), expected.livesAfter);
        EXPECT_EQ(user()["level"], expected.level);
        EXPECT_EQ(player().mirel_level(), expected.mirelLevel);
        EXPECT_EQ(player().life_restored_sec(), expected.wait);
        EXPECT_EQ(std::ranges::count(servers->names(Service::SaveBackend), "update"), expected.won ? 1 : 0);
    }

    setUser(R"({"mirel_level": 1000})");
    end(1001, true);
    EXPECT_EQ(user()["mirel_level"], 1002) << "a save that stands before the first level";
}

TEST_F(Levels, TheLifeAtStakeIsNeitherRefilledNorReplaced) {
    start();
    step(0);
    wait(4000);
    Connection::addLives(1);
    EXPECT_EQ(player().life(), 4);
    end(1001, false);
    EXPECT_EQ(player().life(), 4);
    Connection::addLives(3);
    EXPECT_EQ(player().life(), 5);
    EXPECT_EQ(player().life_restored_sec(), 0);
}

TEST_F(Levels, TheAmuletFillsTheLivesAndThenKeepsThemOutOfIt) {
    kit::givePlayer({.coins = 200, .lives = 1});
    Connection::buyBoosterForSeeds(item(ShopListItems::AMULET_OF_LIFE));
    step(0);
    EXPECT_EQ(player().life(), 5);
    setUser(R"({"life": 2})");
    start();
    step(0);
    end(1001, true);
    EXPECT_EQ(player().life(), 2);
}

TEST_F(Levels, AWinCountsForTheLoginThatPaidForTheLevelAlsoWhenAnotherHasReplacedIt) {
    const std::string social = CurrentNetwork::FBMOBILE;
    kit::givePlayer({.mirelLevel = 1005});
    logIn(social);
    kit::givePlayer({.mirelLevel = 1009, .lives = 3});
    start();
    step(0);
    enter(CurrentNetwork::NO);
    end(1009, true);
    EXPECT_EQ(user()["mirel_level"], 1005);
    EXPECT_EQ(user(social)["mirel_level"], 1010);
    EXPECT_EQ(user(social)["life"], 3);
    EXPECT_EQ(saved(social)["levels"][8]["stars"], 2);

    logIn(social);
    start();
    step(0);
    Saves::clearSave(social); // it was borrowed for a first login, which has failed
    enter(CurrentNetwork::NO);
    end(1010, true);
    EXPECT_FALSE(SharedManager::hasData(Saves::PREFIX_SAVE_NAME + social, "user"));
}

TEST_F(Levels, ALifeIsAtStakeOnlyForWhoHasPaid) {
    logIn(CurrentNetwork::FBMOBILE);
    for (const bool won : {true, false}) {
        logIn(CurrentNetwork::NO);
        kit::givePlayer({.mirelLevel = 1005});
        start();
        logIn(CurrentNetwork::FBMOBILE);
        kit::givePlayer({.mirelLevel = 1005, .lives = 4});
        wait(600);
        end(1005, won);
        step(0);
        EXPECT_EQ(player().life(), 4);
        EXPECT_EQ(player().life_restored_sec(), 1200);
        EXPECT_EQ(user(CurrentNetwork::NO)["life"], won ? 5 : 4);
    }
}

TEST_F(Levels, AFirstLoginInTheLevelTakesTheLifeAtStakeAlongAlsoWhenItTakesTwoAttempts) {
    for (const int attempts : {1, 2}) {
        SCOPED_TRACE(attempts);
        facebook->me = kit::person(std::to_string(attempts));
        logIn(CurrentNetwork::NO);
        kit::givePlayer({.mirelLevel = 1005, .lives = 3});
        start();
        step(0);
        servers->fail(Service::GameServer, Fault::LostAnswer, {.times = attempts - 1});
        enter(CurrentNetwork::FBMOBILE);
        step(8000);
        if (!connectionState().AuthSocReady) {
            logIn(CurrentNetwork::NO);
            logIn(CurrentNetwork::FBMOBILE);
        }
        EXPECT_TRUE(connectionState().isFirstSync) << "the level goes on for free";
        EXPECT_EQ(player().life(), 2);
        end(1005, true);
        step(0);
        EXPECT_EQ(player().life(), 3);
        EXPECT_EQ(user(CurrentNetwork::NO)["life"], 3);
        Saves::clearSave(CurrentNetwork::FBMOBILE);
    }
}

TEST_F(Levels, OneGoesOnForFreeForEachPersonOfAMachineAlsoWhenTheFirstLoginTakesTwoAttempts) {
    for (const char* person : {"1", "2"}) {
        SCOPED_TRACE(person);
        facebook->me = kit::person(person);
        servers->fail(Service::GameServer, Fault::LostAnswer, {.times = 1});
        enter(CurrentNetwork::FBMOBILE);
        step(8000);
        ASSERT_FALSE(connectionState().AuthSocReady);
        for (const bool isFirst : {true, false}) {
            logIn(CurrentNetwork::NO);
            logIn(CurrentNetwork::FBMOBILE);
            EXPECT_EQ(connectionState().isFirstSync, isFirst);
        }
        logIn(CurrentNetwork::NO);
    }
    Saves::clearSave(CurrentNetwork::FBMOBILE);
    logIn(CurrentNetwork::FBMOBILE);
    EXPECT_FALSE(connectionState().isFirstSync) << "on a new machine the server's save comes";
}

TEST_F(Levels, AWinWhoseBonusWasCutOffCountsForEachLoginThatItIsFor) {
    const std::string social = CurrentNetwork::FBMOBILE;
    const auto secure = [this](int level) {
        Connection::secureWin(level, 1000, 2, {});
        step(0);
        relaunch();
    };
    const auto expectOneWin = [this](const std::string& network, int level) {
        for (int login = 0; login < 2; ++login) {
            logIn(network);
            EXPECT_EQ(user()["mirel_level"], level + 1) << network;
            EXPECT_EQ(user()["life"], 5) << network;
            EXPECT_EQ(UserLevels::getLevelRecord(level)->win_count, 1) << network;
        }
    };
    logIn(social);
    kit::givePlayer({.mirelLevel = 1002});
    logIn(CurrentNetwork::NO);
    kit::givePlayer({.mirelLevel = 1005});
    start();
    logIn(social);
    secure(1005);
    expectOneWin(CurrentNetwork::NO, 1005);

    logIn(social);
    kit::givePlayer({.mirelLevel = 1006});
    logIn(CurrentNetwork::NO);
    SharedManager::setSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK, social); // is missed
    start();
    secure(1006);
    expectOneWin(social, 1006);
    expectOneWin(CurrentNetwork::NO, 1006);
}

TEST_F(Levels, TheGiftOfAFirstWinReachesTheSavesThatCountItBesidesThePlayers) {
    const std::string social = CurrentNetwork::FBMOBILE;
    const std::vector<int> gift(3, ShopListItems::BOOSTER_FIREBALL);
    const auto win = [&](int level) {
        Connection::secureWin(level, 1000, 2, gift);
        end(level, true);
        step(0);
    };
    logIn(social);
    kit::givePlayer({.mirelLevel = 1005});
    logIn(CurrentNetwork::NO);
    kit::givePlayer({.mirelLevel = 1005});
    SharedManager::setSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK, social); // is missed
    start();
    win(1005);
    EXPECT_EQ(savedBoosters(ShopListItems::BOOSTER_FIREBALL, social), 3);
    start();
    win(1005);
    EXPECT_EQ(savedBoosters(ShopListItems::BOOSTER_FIREBALL, social), 3) << "the second win brings none";

    start();
    logIn(social);
    win(1006);
    EXPECT_EQ(savedBoosters(ShopListItems::BOOSTER_FIREBALL, CurrentNetwork::NO), 3) << "who has paid for the level";
    EXPECT_EQ(savedBoosters(ShopListItems::BOOSTER_FIREBALL, social), 3) << "the level itself gives it to the player";
}

TEST_F(Levels, TwoWinsInARowWhoseBonusWasCutOffAfterAMissedLoginCountBoth) {
    const std::string social = CurrentNetwork::FBMOBILE;
    logIn(social);
    kit::givePlayer({.mirelLevel = 1006});
    logIn(CurrentNetwork::NO);
    kit::givePlayer({.mirelLevel = 1006});
    for (const int level : {1006, 1007}) {
        logIn(CurrentNetwork::NO);
        SharedManager::setSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK, social);
        start();
        Connection::secureWin(level, 1000, 2, {});
        step(0);
        relaunch();
    }
    for (const std::string& network : {std::string(CurrentNetwork::NO), social}) {
        logIn(network);
        EXPECT_EQ(user()["mirel_level"], 1008) << network;
    }
}

using Shop = LocalTest;

TEST_F(Shop, EachKindOfItemIsCreditedItsOwnWay) {
    const struct {
        int id, coins, lives;
        const char* owned;
    } cases[] = {
        {1, 941, 2, "17:3"},    {13, 971, 2, ""}, {12, 971, 2, "12:1"},
        {100, 981, 5, ""},      {7, 971, 2, ""},  {91, 851, 2, "17:3 19:3 20:3 91:1"},
        {114, 881, 2, "114:1"},
    };
    for (const auto& [id, coins, lives, owned] : cases) {
        SCOPED_TRACE(id);
        kit::givePlayer({.coins = 1000, .lives = 2});
        ends.clear();
        EXPECT_TRUE(Connection::buyBoosterForSeeds(item(id), done(), failed()));
        EXPECT_EQ(user()["coins"], coins) << "the save has changed at once";
        EXPECT_TRUE(ends.empty() && BackLoading::checkBackLoading());
        step(0);
        EXPECT_THAT(ends, ElementsAre("done"));
        EXPECT_FALSE(BackLoading::checkBackLoading());
        EXPECT_EQ(player().coins(), coins);
        EXPECT_EQ(player().life(), lives);

        std::string held;
        for (int other = 1; other < 200; ++other)
            if (savedBoosters(other) > 0)
                held += concat(held.empty() ? "" : " ", other, ":", savedBoosters(other));
        EXPECT_EQ(held, owned);
        EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), id == 7 ? 3 : id == 114);
        end(1001, false);
    }
}

TEST_F(Shop, CommandsOfOneTurnDoNotUndoEachOther) {
    Connection::buyBoosterForSeeds(item(17));
    start();
    Connection::addBooster(999, 2, true);
    Connection::sendAddCoins(100);
    Connection::sendAddCoins(-30);
    UserBoosters::addToBooster(17, -1);
    step(0);
    EXPECT_EQ(player().coins(), 91);
    EXPECT_EQ(user()["coins"], 91);
    EXPECT_EQ(player().life(), 4);
    EXPECT_EQ(savedBoosters(17), 0);
    EXPECT_EQ(savedBoosters(999), 2);
    EXPECT_FALSE(User::lockUpdateUserCoins());
}

TEST_F(Shop, ABoosterAndItsPriceAreOneWriteInTheBackground) {
    kit::givePlayer({.coins = 1000});
    step(0);
    std::set<std::string> written;
    appState().deactivated = true; // the store's own window lies over the game
    storageWatch().onChange = [&] {
        written.insert(concat(user()["coins"], " coins, ", savedBoosters(ShopListItems::BOOSTER_FIREBALL)));
    };
    Connection::buyBoosterForSeeds(item(1));
    storageWatch().onChange = nullptr;
    EXPECT_THAT(written, ElementsAre("941 coins, 3"));
}

TEST_F(Shop, ADoubleTapThatTheSaveCannotPayFails) {
    for (int tap = 0; tap < 2; ++tap)
        Connection::buyBoosterForSeeds(item(17), done(), failed());
    step(0);
    EXPECT_THAT(ends, ElementsAre("done", "Not Enough Coins"));
    EXPECT_EQ(player().coins(), 21);
    EXPECT_FALSE(BackLoading::checkBackLoading() || PopupConnection::isShow());
}

TEST_F(Shop, CoinsStopAtBothEnds) {
    Connection::emulateSpendMoney(51, done());
    step(0);
    EXPECT_THAT(ends, IsEmpty());
    for (const auto& [count, coins] : {std::pair(-80, 0), {INT_MAX, INT_MAX}, {5, INT_MAX}}) {
        Connection::sendAddCoins(count);
        step(0);
        EXPECT_EQ(player().coins(), coins);
    }
    EXPECT_EQ(player().is_paid, User::UNPAID);
}

TEST_F(Shop, TooFewCoinsLeadThroughTheCoinShop) {
    allowDialog(Dialogs::PopupBuyCoins);
    tutorialState().onScreen = true;
    EXPECT_FALSE(Connection::buyBoosterForSeeds(item(1), done(), failed()));
    EXPECT_FALSE(DialogManager::isDialogs());

    tutorialState().onScreen = false;
    EXPECT_FALSE(Connection::buyBoosterForSeeds(item(1), done(), failed()));
    Connection::buyBoosterForSeeds(item(2), done(), failed());
    const BuyCoinsData* shop = opened(Dialogs::PopupBuyCoins);
    ASSERT_TRUE(shop && DialogManager::isQueueEmpty());
    EXPECT_EQ(shop->needCoins, 59);
    shop->closeCallback();
    step(0);
    EXPECT_THAT(ends, IsEmpty());

    setUser(R"({"coins": 59})");
    shop->closeCallback();
    step(0);
    EXPECT_THAT(ends, ElementsAre("done"));
    EXPECT_EQ(player().coins(), 0);

    ShopListItems::initList({json(R"({"id": 1, "price": 60})")}); // as when a sale has ended
    setUser(R"({"coins": 60})");
    shop->closeCallback();
    step(0);
    EXPECT_EQ(player().coins(), 60);
}

TEST_F(Shop, ADiscountFromTheServerIsPaidAndCounted) {
    servers->settings().boosterActions =
        json(R"([{"id": 1, "name": "spring", "sale": 30, "available_count": 1, "timeleft": 600}])");
    kit::givePlayer({.mirelLevel = 1010, .coins = 200});
    ActionsBoosters::init();
    step(100);
    EXPECT_EQ(ActionsBoosters::actions().size(), 1u);   // the map asks, and so the item hears of it
    for (const int coins : {200 - 41, 200 - 41 - 59}) { // only the first is sold for less
        Connection::buyBoosterForSeeds(item(1));
        EXPECT_EQ(saved()["mobile_actions"]["actions_boosters"][0]["count"], 1) << "saved along with the price";
        step(0);
        EXPECT_EQ(player().coins(), coins);
    }
}

TEST_F(Shop, ASaleOfTheCatalogEndsForEachPlayerWithTheLastPurchaseThatItAllows) {
    const auto enterShop = [this](const char* network) {
        ShopListItems::initList({json(R"({"id": 1, "type": "booster", "price": 59, "count": 3, "action_price": 20,
                                          "action_end_date": "2037-12-31", "action_limit_buy": 2})")});
        logIn(network);
        ActionsBoosters::init();
    };
    const auto buy = [] {
        Connection::buyBoosterForSeeds(item(1));
        step(0);
        return player().coins();
    };
    for (const char* network : {CurrentNetwork::FBMOBILE, CurrentNetwork::NO}) {
        SCOPED_TRACE(network);
        enterShop(network);
        kit::givePlayer({.coins = 200});
        EXPECT_EQ(buy(), 180);
        relaunch();
        enterShop(network);
        EXPECT_EQ(buy(), 160);
        EXPECT_EQ(buy(), 101);
    }
}

TEST_F(Shop, ASubscriptionAddsUpAndIsPosted) {
    logIn(CurrentNetwork::FBMOBILE);
    for (const int id : {114, 114, 113})
        Connection::addBooster(id, 1, true);
    step(100);
    EXPECT_EQ(UserBoosters::getBooster(114)->timeLeftSec(), 6 * 86'400);
    EXPECT_EQ(facebook->posts.size(), 2u);
    EXPECT_THAT(servers->names(Service::GameServer), IsEmpty());
}

TEST_F(Shop, AnAmuletThatAWrongClockHasEndedComesBackToNobodyElse) {
    const auto hasAmulet = [] { return UserBoosters::hasBooster(ShopListItems::AMULET_OF_LIFE); };
    servers->settings().now = [now = wallMs()] { return static_cast<int64_t>(now / 1000); };
    logIn(CurrentNetwork::FBMOBILE);
    kit::givePlayer({.boosters = {{ShopListItems::BOOSTER_FIREBALL, 5}}});
    step(0);
    relaunch();
    logIn(CurrentNetwork::NO);
    kit::givePlayer({.coins = 100});
    Connection::buyBoosterForSeeds(item(ShopListItems::AMULET_OF_LIFE));
    Connection::addBooster(ShopListItems::BOOSTER_FIREBALL, 1, true);
    wait(3 * 3600);
    step(2000);
    ASSERT_FALSE(hasAmulet());
    logIn(CurrentNetwork::FBMOBILE);
    EXPECT_FALSE(hasAmulet());
    logIn(CurrentNetwork::NO);
    EXPECT_TRUE(hasAmulet());
}

TEST_F(Shop, TheEmulatorKnowsOnlyItsOwnCommands) {
    ServerEmulator::load(json(R"({"act": "level_top"})")).then(done(), failed());
    step(0);
    EXPECT_THAT(ends, ElementsAre("No Action In Params"));
}

class Crafting : public LocalTest {
protected:
    Crafting() {
        const Value items = json(R"({
            "7": {"id": "7", "name": "logs", "type": "resource", "price": "5", "count": "2", "level": "1"},
            "41": {"id": "41", "name": "Mill", "type": "building", "price": "10", "count": "1", "level": "1",
                   "need": [{"id": "7", "count": 3}, null],
                   "bonus": {"max_life": 1, "move": 2, "vip": 2, "life_restore_time_reduction": 300}}})");
        ShopListItems::initCraftItemsList({items["7"].copy(), items["41"].copy()});
        CraftResources::init(items, Value::object(), Value::object());
    }
    void buy(const char* id, int count) {
        Connection::buyCraftItemForSeeds(*ShopListItems::getCraftItem(id), count, done(), "", failed());
        step(0);
    }
};

TEST_F(Crafting, ABuildingTakesAllThatItNeedsOrNothing) {
    buy("7", -1);
    buy("41", 1);
    buy("7", 10);
    EXPECT_THAT(ends, ElementsAre("done", "Not Enough Coins", "Not Enough Coins"));
    EXPECT_EQ(player().coins(), 45);
    EXPECT_EQ(UserCraftItems::getCountById("7"), 2);

    buy("7", 3);
    buy("41", 1);
    EXPECT_EQ(player().coins(), 20);
    EXPECT_EQ(UserCraftItems::getCountById("7"), 2);
    EXPECT_EQ(player().life(), 6);
    EXPECT_EQ(player().play_move_bonus, 2);
    ASSERT_TRUE(UserBoosters::getVIP());
    EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), 2 * 86'400);

    start();
    step(0);
    end(1001, false);
    EXPECT_EQ(player().life_restored_sec(), 1500);
}

TEST_F(Crafting, ABuildingsSubscriptionOnlyFillsUpARunningOne) {
    for (const auto& [days, after] : {std::pair(1, 2), {5, 5}}) {
        UserBoosters::addToBooster(ShopListItems::VIP_SUBSCRIPTION_30_DAY, 1, days * 86'400);
        Connection::sendAddCoins(100);
        step(0);
        buy("7", 3);
        buy("41", 1);
        EXPECT_EQ(UserBoosters::getVIP()->timeLeftSec(), after * 86'400);
        EXPECT_EQ(UserBoosters::getCountById(ShopListItems::VIP_SUBSCRIPTION_3_DAY), 0);
    }
}

} // namespace
} // namespace game
