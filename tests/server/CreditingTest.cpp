#include "player/catalog/SeedPacksList.h"
#include "server/ClientTest.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/SharedManager.h"

namespace game {
namespace {

using testing::ElementsAre;

constexpr const char* FIRST_PACK = R"({"bonus_coins_pack": {"item_id": 1, "auto_id_": 3, "count": 70, "bonus": 7}})";

using Crediting = ClientTest;

TEST_F(Crediting, EveryProductReachesTheNetworkThatItWasBoughtFor) {
    const struct {
        const char* product;
        const char* params;
        int coins;
        std::map<int, int> boosters;
    } cases[] = {
        {"coins_pack_22", R"({"action": {"bonus": 30, "booster": 1}})", 135, {{17, 2}}},
        {"coins_pack_1", "{}", 25, {{17, 1}}}, // not the first-purchase pack, whose item id is 1 too
        {"coins_pack_action_2", "{}", 135, {}},
        {"coins_sale_pack_1", "{}", 77, {{1003, 1}}},
        {"sell_out", R"({"action": {"booster": 114}})", 100, {{114, 1}}},
        {"starterpack", "{}", 50, {{17, 4}, {20, 3}, {91, 1}}},
        {"wheel", "{}", 0, {}},
    };
    for (const auto& [target, current] : {std::pair("no", "no"), {"fbm", "fbm"}, {"fbm", "no"}, {"no", "fbm"}}) {
        for (const auto& [product, params, coins, boosters] : cases) {
            SCOPED_TRACE(concat(product, " for ", target, " on ", current));
            for (const char* network : {"fbm", "no"}) {
                logIn(network);
                kit::givePlayer({.boosters = {{17, 1}}});
            }
            servers.emplace(); // it remembers what the player before has bought
            logIn(current);
            Connection::processResponseObject(json(FIRST_PACK));
            ASSERT_TRUE(Connection::addPurchasedItem(product, target, false, json(params)));
            const bool isCurrent = CurrentNetwork::network() == target;
            EXPECT_EQ(SeedPacksList::isFirstPurchase(), !isCurrent || product != std::string("coins_sale_pack_1"));
            step(0);
            EXPECT_EQ(player().coins(), isCurrent ? 50 + coins : 50);
            EXPECT_EQ(player().is_paid, isCurrent ? User::PAID_NEW : User::UNPAID);
            if (!isCurrent)
                EXPECT_EQ(saved()["user_boosters"].size(), 1u);

            logIn(target);
            EXPECT_EQ(player().coins(), 50 + coins);
            EXPECT_EQ(player().is_paid, User::PAID_NEW);
            for (const auto& [id, count] : boosters)
                EXPECT_EQ(UserBoosters::getCountById(id), count) << id;
        }
    }
}

TEST_F(Crediting, LengthensTheVipOfABuyerWhoIsAwayAndTakesNoneOfIt) {
    constexpr int VIP = ShopListItems::VIP_SUBSCRIPTION_3_DAY, HOUR = 3600;
    logIn(CurrentNetwork::FBMOBILE);
    UserBoosters::addToBooster(VIP, 1, 48 * HOUR);
    const int bought = item(VIP).expiresSec();
    for (const auto& [params, hours] : {std::pair(R"({"action": {"booster": 114}})", 47), {"{}", 46}}) {
        logIn(CurrentNetwork::NO);
        wait(HOUR);
        ASSERT_TRUE(Connection::addPurchasedItem("starterpack", "fbm/77", false, json(params)));
        logIn(CurrentNetwork::FBMOBILE);
        EXPECT_NEAR(UserBoosters::getVIP()->timeLeftSec(), hours * HOUR + bought, 5);
    }
}

TEST_F(Crediting, ThatIsRepeatedAfterAKillGivesNothingTwice) {
    logIn(CurrentNetwork::NO);
    for (const char* order : {"a", "b", "a"}) {
        ASSERT_TRUE(Connection::addPurchasedItem("wheel", "no", true, Value::object({{"order", order}})));
        relaunch();
    }
    EXPECT_EQ(saved()["wheel_bought"], 2);
}

TEST_F(Crediting, APaidRollIsOnDiskBeforeTheWheelHearsOfIt) {
    logIn(CurrentNetwork::FBMOBILE);
    logIn(CurrentNetwork::NO);
    connectionState().setRollBought = [this] {
        ends.push_back(SharedManager::getSetting("as/no", "wheel_bought").toText());
    };
    EXPECT_TRUE(Connection::addPurchasedItem("wheel"));
    EXPECT_TRUE(Connection::addPurchasedItem("wheel", CurrentNetwork::FBMOBILE));
    EXPECT_THAT(ends, ElementsAre("1"));
}

TEST_F(Crediting, StoredTermsOutliveTheirOffer) {
    logIn(CurrentNetwork::NO);
    Connection::processResponseObject(json(FIRST_PACK));
    const std::string stored = writeJson(Connection::withPurchaseTerms("coins_sale_pack_1"));
    relaunch();
    logIn(CurrentNetwork::NO);

    for (const char* unknown : {"coins_sale_pack_1", "coins_pack_999", "hat", ""})
        EXPECT_FALSE(Connection::addPurchasedItem(unknown, "", true, json(R"({"action": {"booster": 17}})")))
            << unknown;
    EXPECT_EQ(user()["is_paid"], User::UNPAID);
    EXPECT_EQ(savedBoosters(17), 0);

    EXPECT_TRUE(Connection::addPurchasedItem("coins_sale_pack_1", "", true, json(stored)));
    EXPECT_EQ(player().coins(), 127);
    EXPECT_EQ(savedBoosters(1003), 1);
}

TEST_F(Crediting, OfWhatWasBegunAfterAStartWithoutTheGameServerReachesTheNextLoginToo) {
    logIn(CurrentNetwork::FBMOBILE);
    logIn(CurrentNetwork::NO);
    std::map<std::string, Value> begun;
    for (const char* last : {CurrentNetwork::FBMOBILE, CurrentNetwork::NO}) {
        SharedManager::setSetting(SharedManager::KEY_LAST_SN_CONNECT, SharedManager::SOCIAL_NETWORK, last);
        begun[last] = Connection::withPurchaseTerms("coins_pack_100").set("order", last);
    }
    for (const auto& [last, terms] : begun)
        ASSERT_TRUE(Connection::addPurchasedItem("coins_pack_100", "", false, terms));
    step(0);
    EXPECT_EQ(player().coins(), 250);
    logIn(CurrentNetwork::FBMOBILE);
    EXPECT_EQ(player().coins(), 150);
}

TEST_F(Crediting, ReachesWhoHasPaidWhoeverIsLoggedInByThen) {
    logIn(CurrentNetwork::FBMOBILE);
    const std::string payer = Accounts::current();
    facebook->me = kit::person("88", "Sister");
    logIn(CurrentNetwork::FBMOBILE);
    for (const char* product : {"coins_pack_100", "starterpack", "wheel"})
        ASSERT_TRUE(Connection::addPurchasedItem(product, payer, true, Value::object({{"order", product}})));
    step(0);
    EXPECT_EQ(player().coins(), 50);
    EXPECT_EQ(saved()["wheel_bought"].toInt(), 0);

    relaunch();
    logIn(CurrentNetwork::FBMOBILE);
    EXPECT_EQ(player().coins(), 200);
    EXPECT_EQ(saved()["wheel_bought"], 1);
}

TEST_F(Crediting, WaitsForTheLoginOfABuyerWhoseSaveIsGone) {
    const auto arrives = [] { return Connection::addPurchasedItem("coins_pack_100", "fbm/77"); };
    logIn(CurrentNetwork::NO);
    EXPECT_FALSE(arrives());
    servers->fail(Service::GameServer, Fault::Down, {.times = 5});
    enter(CurrentNetwork::FBMOBILE);
    EXPECT_FALSE(arrives()) << "the copy of the guest's save goes when the login fails";
    step(100);
    logIn(CurrentNetwork::NO);
    EXPECT_FALSE(arrives());
    logIn(CurrentNetwork::FBMOBILE);
    EXPECT_TRUE(arrives());
    step(0);
    EXPECT_EQ(player().coins(), 150);
}

TEST_F(Crediting, AReplyThatWasOnItsWayTakesNothingBack) {
    logIn(CurrentNetwork::FBMOBILE);
    gameServerSays(R"({"user": {"coins": 900, "life": 0}, "user_boosters": [{"booster_id": 17, "count": 1}]})", 100);
    Connection::openLocation();
    ASSERT_TRUE(Connection::addPurchasedItem("coins_pack_100"));
    ASSERT_TRUE(Connection::addPurchasedItem("starterpack"));
    step(200);
    EXPECT_EQ(player().coins(), 1050);
    EXPECT_EQ(savedBoosters(17), 4);
    EXPECT_EQ(savedBoosters(91), 1);
    EXPECT_EQ(player().life(), player().max_life()) << "0 stands for what is not told";
}

} // namespace
} // namespace game
