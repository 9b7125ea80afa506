#include "core/net/Reason.h"
#include "device/InAppPurchaseManger.h"
#include "device/VideoOfferManager.h"
#include "device/billing/PriceList.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/services/Billing.h"
#include "engine/services/Services.h"
#include "engine/time/App.h"
#include "kit/GameTest.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/saves/Accounts.h"
#include "player/saves/Saves.h"
#include "social/OxaSocApi.h"
#include "state/SharedManager.h"

#include <filesystem>

namespace game {
namespace {

using kit::Fault;
using kit::Service;

constexpr int START_COINS = 50;

class Purchases : public kit::GameTest {
protected:
    Purchases() { play(Value::object({{"mirel_level", 1005}, {"coins", START_COINS}})); }

    void play(const Value& user = {}, const Value& owned = Value::list()) {
        answer("billing.available", Value::object({{"ok", true}}));
        answer("billing.consume", Value::object({{"ok", true}}));
        answer("billing.owned", Value::object({{"ok", owned}}));
        kit::launchGame(servers, {.user = user});
        kit::useBlankMap();
        ASSERT_TRUE(kit::stepToFirstScreen());
        const CoinPack& pack = *SeedPacksList::getList().front();
        product = "coins_pack_" + pack.id;
        packCoins = pack.count + pack.bonus;
    }
    static void answer(const std::string& call, const Value& entry) {
        services().script(Value::object({{call, Value::list({entry})}}));
    }

    Value sale(const std::string& order) const {
        const std::string receipt = writeJson(Value::object({{"order", order}, {"product", product}}));
        return Value::object({{"id", product},
                              {"token", "token-" + order},
                              {"order", order},
                              {"receipt", receipt},
                              {"signature", md5("practice:" + receipt)},
                              {"test", true}});
    }
    void begin(const Value& storeAnswer) {
        answer("billing.purchase", storeAnswer);
        outcome.clear();
        InAppPurchaseManger::purchase(
            product, "no", [this](const std::string&) { outcome += "done"; },
            [this](const std::string& reason) { outcome += reason; });
    }
    std::string buy(const Value& storeAnswer) {
        begin(storeAnswer);
        step(60'000);
        EXPECT_FALSE(InAppPurchaseManger::isPurchasing());
        return outcome;
    }
    static void restore() {
        InAppPurchaseManger::restoreTransactions();
        step(60'000);
    }
    int packsCredited() const { return (player().coins() - START_COINS) / packCoins; }
    static auto consumed() {
        return std::ranges::count_if(services().log(), [](const auto& call) { return call.name == "billing.consume"; });
    }

    std::string product;
    int packCoins = 0;
    std::string outcome;
};

TEST_F(Purchases, AreVerifiedCreditedOnceAndConsumed) {
    EXPECT_EQ(buy(Value::object({{"ok", sale("a")}})), "done");
    EXPECT_THAT(servers.names(Service::Purchases), testing::ElementsAre("purchase", "check_buy"));
    restore();
    EXPECT_EQ(packsCredited(), 1);
    EXPECT_EQ(servers.names(Service::Purchases).size(), 2u);
}

TEST_F(Purchases, ThatAreCancelledOrForgedGiveNothing) {
    EXPECT_EQ(buy(Value::object({{"fail", "Cancel"}})), "Cancel");
    EXPECT_EQ(buy(Value::object({{"ok", sale("a").set("signature", "forged")}})), "Error Purchase Invalid");
    restore();
    EXPECT_EQ(packsCredited(), 0);
}

TEST_F(Purchases, RunOneAtATime) {
    begin(Value::object({{"after", 1000}, {"ok", sale("a")}}));
    EXPECT_EQ(buy(Value::object({{"after", 1000}, {"ok", sale("a")}})),
              InAppPurchaseManger::IN_PROGRESS + std::string("done"));
    EXPECT_EQ(packsCredited(), 1);
}

TEST_F(Purchases, ArriveAlsoWhenTheStoreSaysYesAfterTheTimeOut) {
    EXPECT_EQ(buy(Value::object({{"after", 30'000}, {"ok", sale("a")}})), Reason::TIMEOUT);
    EXPECT_EQ(packsCredited(), 1);
}

TEST_F(Purchases, GoToTheNetworkTheyWereMadeForAlsoWhenTheStoreHasRefusedASecondOne) {
    answer("billing.purchase", Value::object({{"never", true}}));
    InAppPurchaseManger::purchase(product, "fbm", {}, {});
    step(60'000);
    const int onFacebook = Saves::load("fbm")["user"]["coins"].toInt();

    const Value sold = sale("a").set("payload", services().log().back().arguments[1]);
    answer("billing.owned", Value::object({{"ok", Value::list({sold})}}));
    EXPECT_EQ(buy(Value::object({{"fail", "Busy"}})), "Busy");
    EXPECT_EQ(packsCredited(), 0);
    EXPECT_EQ(Saves::load("fbm")["user"]["coins"].toInt(), onFacebook + packCoins);
}

TEST_F(Purchases, OutlastEveryFaultOfEitherRequest) {
    int bought = 0;
    for (const char* method : {"purchase", "check_buy"})
        for (const Fault fault : kit::ALL_FAULTS) {
            SCOPED_TRACE(method + testing::PrintToString(fault));
            servers.fail(Service::Purchases, fault, {.name = method});
            buy(Value::object({{"ok", sale(std::to_string(++bought))}}));
            servers.mendAll();
            restore();
            restore();
            EXPECT_EQ(packsCredited(), bought);
        }
}

TEST_F(Purchases, ArriveOnceWheneverTheProcessIsKilled) {
    namespace fs = std::filesystem;
    const fs::path storage = folder() + "/storage/.stores";
    const fs::path atTheKill = folder() + "/at-the-kill";
    servers.setLatency(10);
    for (int bought = 1, killAtMs = 11; killAtMs < 70; ++bought, killAtMs += 5) {
        SCOPED_TRACE(killAtMs);
        const Value sold = sale(std::to_string(bought));
        begin(Value::object({{"after", 15}, {"ok", sold}}));
        step(killAtMs);
        fs::copy(storage, atTheKill, fs::copy_options::recursive);
        restart();
        fs::remove_all(storage);
        fs::rename(atTheKill, storage);
        play({}, Value::list({sold}));
        step(1000);
        EXPECT_EQ(packsCredited(), bought);
    }
}

TEST_F(Purchases, ThatArriveInTheBackgroundAreSafeThereAndShownOnTheReturn) {
    begin(Value::object({{"after", 1000}, {"ok", sale("a")}}));
    app().setBackground(true); // the store covers the game
    step(5000);
    EXPECT_EQ(SharedManager::getSetting("as/no", "user")["coins"], START_COINS + packCoins);
    app().setBackground(false);
    step(5000);
    EXPECT_EQ(outcome, "done");
    EXPECT_EQ(packsCredited(), 1);
}

TEST_F(Purchases, ThatAreVerifiedHoursLateReachWhoHasPaid) {
    const auto logIn = [](const char* id) {
        OxaSocApi::setNetwork(OxaSocApi::FBMOBILE);
        Accounts::enter(id);
        Accounts::confirm();
        return Saves::load("", false)["user"]["coins"].toInt();
    };
    const int before = logIn("ann");
    servers.fail(Service::Purchases, Fault::Silence);
    answer("billing.purchase", Value::object({{"ok", sale("a")}}));
    InAppPurchaseManger::purchase(product, "fbm", {}, {});
    step(60'000);
    const int sisters = logIn("bea");
    servers.mendAll();
    restore();
    EXPECT_EQ(logIn("bea"), sisters);
    EXPECT_EQ(logIn("ann"), before + packCoins);
}

TEST_F(Purchases, OfAPackThatIsNotKnownStayOpenUntilItIs) {
    product = "coins_pack_999";
    EXPECT_EQ(buy(Value::object({{"ok", sale("a")}})), "Error Purchase Not Credited");
    restore();
    EXPECT_EQ(packsCredited(), 0);
    EXPECT_EQ(consumed(), 0);

    SeedPacksList::initList(Value::list({Value::object({{"id", 999}, {"count", packCoins}})}));
    restore();
    restore();
    EXPECT_EQ(packsCredited(), 1);
    EXPECT_EQ(consumed(), 1);
}

TEST_F(Purchases, StayOpenUntilAFullDiskHasTakenThem) {
    files().setFreeBytes(0);
    EXPECT_EQ(buy(Value::object({{"ok", sale("a")}})), "done");
    restore();
    EXPECT_EQ(packsCredited(), 1);
    EXPECT_EQ(consumed(), 0);

    restart();
    play({}, Value::list({sale("a")}));
    step(1000);
    EXPECT_EQ(packsCredited(), 1);
    EXPECT_EQ(consumed(), 1);
}

TEST(Prices, AreReadAsStoresWriteThem) {
    const std::pair<const char*, double> cases[] = {{"$4.99", 4.99},  {"4,99 €", 4.99},     {"$1,299.50", 1299.5},
                                                    {"¥1,200", 1200}, {"1 490 руб.", 1490}, {"2.5", 2.5},
                                                    {"free", 0}};
    for (const auto& [price, amount] : cases)
        EXPECT_DOUBLE_EQ(PriceList::amountOf(price), amount) << price;
}

using Videos = kit::EngineTest;

TEST_F(Videos, ComeOneAtATimeFromTheFirstProvider) {
    services().script(parseJson(R"({"video.available": [{"ok": true}], "video.show": [{"after": 500, "ok": true}]})"));
    EXPECT_FALSE(VideoOfferManager::isVideoOfferAvailable());
    VideoOfferManager::registerProvider({VideoProvider::VUNGLE, 1});
    VideoOfferManager::registerProvider({VideoProvider::ADCOLONY, 2});

    std::vector<std::string> ends;
    for (int tap = 0; tap < 2; ++tap)
        VideoOfferManager::showVideoOffer().then([&] { ends.emplace_back("earned"); },
                                                 [&](const std::string& reason) { ends.push_back(reason); });
    EXPECT_EQ(services().log().back().arguments[0], VideoProvider::ADCOLONY);
    step(600);
    EXPECT_THAT(ends, testing::ElementsAre(Reason::DISABLED, "earned"));
    EXPECT_TRUE(VideoOfferManager::isVideoOfferAvailable());
}

} // namespace
} // namespace game
