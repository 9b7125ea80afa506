// Several devices of one person, each with a storage of its own, before the same servers.
#include "engine/io/StorageWatch.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/SeedPacksList.h"
#include "server/ClientTest.h"

#include <filesystem>

namespace game {
namespace {

namespace fs = std::filesystem;

class Devices : public ClientTest, public testing::WithParamInterface<const char* /*network*/> {
protected:
    /// Puts the one in hand away, as it is, and logs in on the other.
    void take(const char* device) {
        pickUp(device);
        logIn(GetParam());
        step(100);
    }
    void pickUp(const char* device) {
        Saves::writeAllSaves();
        ClientTest::pickUp(device);
    }
    void changeKeptSave(const std::function<void(Value save)>& change) {
        const std::string owner = CurrentNetwork::isNO() ? "advertising_id=A" : ME;
        const char* shelf = CurrentNetwork::isNO() ? "saves" : "accounts";
        const Value record = servers->backend().shelf.record(shelf, owner);
        change(record["save"]);
        servers->backend().shelf.keep(shelf, owner, record);
    }
    /// The device in hand stays logged in meanwhile.
    void goOnElsewhere(int coins) {
        changeKeptSave([coins](Value save) {
            save["revision"].set("elsewhere", 1);
            save["user"].set("coins", coins);
        });
    }
    static void earn(int coins) {
        Connection::sendAddCoins(coins);
        step(0);
    }
    static void buy(const char* order, const char* product = "coins_pack_100") {
        ASSERT_TRUE(Connection::addPurchasedItem(product, "", false, Value::object({{"order", order}})));
        step(0);
    }
    void win(int level, int stars) {
        UserLevels::addLevelWin(level, 1000, stars);
        Connection::endGame(level, 1000, Game::END_GAME_WIN, {}, stars);
        step(100);
    }
};

TEST_P(Devices, GetEachPurchaseOnceWhicheverHasComeFurther) {
    take("phone");
    buy("told to the server at once");
    servers->failAll(Fault::Down);
    buy("not yet told");
    servers->mendAll();

    take("tablet");
    EXPECT_EQ(player().coins(), 150);
    buy("told to the server at once");
    EXPECT_EQ(player().coins(), 150) << "the store has offered it here too";
    buy("on the tablet");
    buy("a spin", "wheel");
    win(1001, 2);

    take("phone");
    EXPECT_EQ(player().coins(), 350) << "it was behind";
    EXPECT_EQ(player().mirel_level(), 1002);
    EXPECT_EQ(saved()["wheel_bought"], 1);
    take("tablet");
    EXPECT_EQ(player().coins(), 350) << "it was not";
    take("phone");
    EXPECT_EQ(player().coins(), 350);
    EXPECT_EQ(saved()["wheel_bought"], 1);
}

/// Those with the game server, which alone gives a daily bonus.
class SocialDevices : public Devices {};

TEST_P(SocialDevices, FindTheDailyBonusThatAnotherHasTaken) {
    take("phone");
    Connection::getDailyBonus();
    step(200);
    take("tablet");
    EXPECT_EQ(player().coins(), 60);
}

TEST_P(SocialDevices, GetTheDailyBonusOnceThoughBothHaveAskedForIt) {
    take("tablet");
    setUser(R"({"mirel_level": 1020})");
    servers->fail(Service::GameServer, Fault::Down, {.name = "accept_daily_bonus"});
    Connection::getDailyBonus();
    step(200);
    servers->mendAll();
    take("phone");
    Connection::getDailyBonus();
    step(200);
    take("tablet");
    EXPECT_EQ(player().coins(), 60);
}

TEST_P(SocialDevices, DoNotRepeatADailyBonusThatAnotherHasTakenAfterTheirFirstTapFailed) {
    take("phone");
    setUser(R"({"mirel_level": 1020})");
    take("tablet");
    servers->fail(Service::GameServer, Fault::Down, {.name = "accept_daily_bonus"});
    Connection::getDailyBonus();
    step(200);
    servers->mendAll();
    goOnElsewhere(60);
    Value account = servers->account(ME);
    account["save"].set("daily_bonus_number", 1);
    account.set("daily_bonus", Value::object({{"day", 1}, {"number", 1}, {"taken", ServerClock::getUnixTime()}}));
    servers->setAccount(ME, account);
    Connection::getDailyBonus();
    step(1000);
    EXPECT_EQ(player().coins(), 60);
}

TEST_P(SocialDevices, GetNoSecondDailyBonusWhenTheClockGoesBackToItsDayAndAnswersAreLost) {
    take("phone");
    setUser(R"({"mirel_level": 1020})");
    Connection::getDailyBonus();
    step(200);
    wait(86'400);
    take("phone");
    wait(-86'400);
    servers->fail(Service::GameServer, Fault::HalfReply, {.name = "accept_daily_bonus"});
    for (int taps = 0; taps < 2; ++taps) {
        Connection::getDailyBonus();
        step(90'000);
        servers->mendAll();
    }
    EXPECT_EQ(savedBoosters(17), 0);
}

TEST_P(SocialDevices, KeepTheDailyBonusThatFindsThemBehind) {
    take("phone");
    goOnElsewhere(900);
    Connection::getDailyBonus();
    step(1000);
    EXPECT_EQ(player().coins(), 910);
}

TEST_P(Devices, ThatStoodStillWipeNothingAndBringTheirLevelsAlong) {
    take("phone");
    win(1001, 1);
    take("tablet");
    earn(100);
    Saves::save(json(R"({"mail_receipt": 3, "wheel_bought": 2,
                         "mobile_actions": {"actions_boosters": [{"name": "a sale", "count": 2}]}})"));
    win(1002, 3);

    pickUp("phone");
    servers->failAll(Fault::Down);
    CurrentNetwork::setNetwork(GetParam());
    kit::loadPlayer();
    earn(7);
    win(1001, 3);
    win(1002, 2);
    win(1003, 2);
    servers->mendAll();

    for (const char* device : {"phone", "tablet", "phone"}) {
        take(device);
        EXPECT_EQ(player().coins(), 150) << device;
        EXPECT_EQ(player().mirel_level(), 1004) << device;
        EXPECT_EQ(UserLevels::getLevelStars(1001) + UserLevels::getLevelStars(1002), 6) << device;
        EXPECT_EQ(saved()["mail_receipt"], 3);
        EXPECT_EQ(saved()["wheel_bought"], 2);
        EXPECT_EQ(saved()["mobile_actions"]["actions_boosters"][0]["count"], 2);
    }
    earn(5);
    win(1004, 1);
    take("tablet");
    EXPECT_EQ(player().coins(), 155) << "the phone has gone on from there";
}

TEST_P(Devices, HearAtTheNextWinThatTheAccountHasGoneOnElsewhere) {
    take("phone");
    goOnElsewhere(900);
    win(1001, 2);
    EXPECT_EQ(player().coins(), 900);
    EXPECT_EQ(player().mirel_level(), 1002);
    earn(5);
    win(1002, 2);
    EXPECT_EQ(player().coins(), 905);
}

TEST_P(Devices, OfferASaleAsOftenAsTheSaveThatStaysAllows) {
    servers->settings().boosterActions =
        json(R"([{"id": 1, "name": "spring", "sale": 30, "available_count": 1, "timeleft": 600}])");
    const auto goOnElsewhereWith = [this](std::string_view purchases, int revision) {
        changeKeptSave([=](Value save) {
            save["revision"].set("elsewhere", revision);
            save.set("mobile_actions", json(purchases));
        });
    };
    take("phone");
    kit::givePlayer({.mirelLevel = 1010});
    ActionsBoosters::init();
    step(100);
    ASSERT_EQ(ActionsBoosters::actions().size(), 1u);

    goOnElsewhereWith(R"({"actions_boosters": [{"name": "spring", "count": 1}]})", 1);
    win(1010, 2);
    EXPECT_EQ(ActionsBoosters::actions().size(), 0u) << "it was used elsewhere";
    goOnElsewhereWith("{}", 2);
    win(1011, 2);
    EXPECT_EQ(ActionsBoosters::actions().size(), 1u) << "the purchase was given up with its save";
}

TEST_P(Devices, SellNoFirstPackAfterOneThatWasBoughtElsewhere) {
    take("phone");
    SeedPacksList::initFirstPurchaseList(json(R"({"item_id": 1, "auto_id_": 3, "count": 70})"));
    ASSERT_TRUE(SeedPacksList::isFirstPurchase());
    goOnElsewhere(900);
    changeKeptSave([](Value save) { save.set("user_boosters", json(R"([{"booster_id": 1003, "count": 1}])")); });
    win(1001, 2);
    EXPECT_FALSE(SeedPacksList::isFirstPurchase());
}

TEST_P(Devices, KeepNoBuildingWhosePriceTheAccountsSaveGivesBack) {
    take("phone");
    Connection::saveMapTutor();
    setUser(R"({"play_move_bonus": 1})");
    goOnElsewhere(900);
    win(1001, 2);
    EXPECT_FALSE(UserCraftItems::isUserHave(UserCraftItems::HOUSE_ID));
    EXPECT_EQ(player().play_move_bonus, 0);
}

TEST_P(Devices, KeepALevelThatWasWonWhileTheAccountsSaveWasOnItsWay) {
    take("phone");
    win(1001, 1);
    goOnElsewhere(900);
    servers->setLatency(500);
    Connection::sendSaveToServer();
    win(1001, 3);
    win(1002, 2);
    step(2000);
    EXPECT_EQ(player().coins(), 900);
    EXPECT_EQ(player().mirel_level(), 1003);
    EXPECT_EQ(UserLevels::getLevelStars(1001) + UserLevels::getLevelStars(1002), 5);
}

TEST_P(Devices, DoNotPutAGuestsSaveInPlaceOfTheAccount) {
    take("phone");
    earn(250);
    win(1001, 2);

    pickUp("tablet");
    logIn(CurrentNetwork::NO);
    kit::givePlayer({.mirelLevel = 1005});
    buy("as a guest");
    logIn(GetParam());
    step(100);
    // A local save is left behind for good, and what was paid for comes along. A guest may come back to it.
    EXPECT_EQ(player().coins(), CurrentNetwork::isNO() ? 400 : 300);
    EXPECT_EQ(player().mirel_level(), 1005);
    logIn(CurrentNetwork::NO);
    EXPECT_EQ(player().coins(), 150);
}

TEST_P(Devices, PutNoNewSaveInPlaceOfAnAccountFromBeforeRevisions) {
    take("phone");
    earn(850);
    Connection::sendSaveToServer();
    step(100);
    changeKeptSave([](Value save) { save.remove("revision"); });

    pickUp("tablet");
    if (!CurrentNetwork::isLocal(GetParam())) {
        facebook->me = kit::person("88", "Sister");
        logIn(GetParam());
        facebook->me = kit::person(ME);
    }
    logIn(GetParam());
    EXPECT_EQ(player().coins(), 900);
}

TEST_P(Devices, SeeWhatAnotherHasSpentAndTheLivesThatHaveComeBackSince) {
    take("phone");
    win(1001, 2);
    take("tablet");
    take("phone");
    setUser(concat(R"({"coins": 0, "life": 0, "life_time": )", ServerClock::getUnixTime(), "}"));
    Connection::sendSaveToServer();
    step(100);
    wait(3700);
    take("tablet");
    EXPECT_EQ(player().coins(), 0);
    EXPECT_EQ(player().life(), 2);
}

TEST_P(Devices, TakeAllOrNothingOfTheAccountWhenKilledInTheBackground) {
    const fs::path phone = folder() + "/phone";
    std::vector<fs::path> killed;
    take("phone");
    take("tablet");
    earn(10);
    Connection::addBooster(ShopListItems::BOOSTER_FIREBALL, 1, true);
    Connection::sendSaveToServer();
    step(100);

    pickUp("phone");
    appState().deactivated = true;
    storageWatch().onChange = [&] {
        killed.emplace_back(concat(folder(), "/killed", killed.size()));
        fs::copy(phone, killed.back(), fs::copy_options::recursive);
    };
    logIn(GetParam());
    storageWatch().onChange = nullptr;
    for (const fs::path& storage : killed) {
        SCOPED_TRACE(storage.filename());
        pickUp("tablet");
        fs::remove_all(phone);
        fs::rename(storage, phone);
        take("phone");
        EXPECT_EQ(player().coins(), 60);
        EXPECT_EQ(UserBoosters::getCountById(ShopListItems::BOOSTER_FIREBALL), 1);
    }
}

TEST_P(Devices, GetBackTheLevelThatADamagedFileHasTaken) {
    take("phone");
    win(1001, 2);
    earn(30);
    win(1002, 2);
    kit::putFile(concat(".stores/root/as/", GetParam(), ".json"), "damaged"); // the one before it is sound
    take("phone");
    EXPECT_EQ(player().mirel_level(), 1003);
    EXPECT_EQ(player().coins(), 80);
}

INSTANTIATE_TEST_SUITE_P(On, Devices, testing::Values(CurrentNetwork::ADV, CurrentNetwork::FBMOBILE));
INSTANTIATE_TEST_SUITE_P(On, SocialDevices, testing::Values(CurrentNetwork::FBMOBILE));

} // namespace
} // namespace game
