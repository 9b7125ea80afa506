#include "player/saves/Accounts.h"

#include "core/util/Printable.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/io/Files.h"
#include "engine/io/StorageWatch.h"
#include "engine/io/Store.h"
#include "kit/Outside.h"
#include "kit/Player.h"
#include "player/saves/Saves.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/SharedManager.h"

namespace game {
namespace {

struct Persons : kit::EngineTest {
    Persons() { kit::loadCatalogs(); }

    static void logIn(const char* id, const char* network = CurrentNetwork::FBMOBILE) {
        CurrentNetwork::setNetwork(network);
        Accounts::enter(id);
        Accounts::confirm();
    }
    static void logOut() { CurrentNetwork::setNetwork(CurrentNetwork::NO); }
    static int coins(const std::string& account = "") { return Saves::load(account, false)["user"]["coins"].toInt(); }
    static void setCoins(int coins, const std::string& account = "") {
        Saves::save(Value::object({{"user", Saves::load(account)["user"].set("coins", coins)}}), account);
    }
};

TEST_F(Persons, FindTheirOwnSaveWhoeverWasThereInBetween) {
    setCoins(60); // as a guest
    std::map<std::string, int> books;
    for (const char* id : {"ann", "../bob", "ann", "cat", "../bob", "cat", "ann"}) {
        logIn(id);
        const auto [earlier, isNew] = books.try_emplace(id, books.empty() ? 60 : 50);
        EXPECT_EQ(coins(), earlier->second) << id;
        setCoins(earlier->second += 100);
        if (books.size() % 2 == 0) {
            Saves::writeAllSaves();
            restart();
        }
        logOut();
        for (const auto& [person, owned] : books)
            EXPECT_EQ(coins("fbm/" + person), owned) << person << " is not logged in";
    }
    EXPECT_EQ(coins(), 60);
}

TEST_F(Persons, LoseNothingByAKillWhileTheyChangePlacesByADamagedFileOrAFullDisk) {
    logIn("ann");
    setCoins(900);
    Saves::writeAllSaves();
    SharedManager::move("as/fbm", "as/fbm/" + md5("ann"));
    restart();
    logIn("ann");
    EXPECT_EQ(coins(), 900);
    step(0);
    logIn("bob");
    kit::putFile(Store::open("as/fbm/" + md5("ann"))->path(), "damaged");
    restart();
    logIn("ann");
    EXPECT_EQ(coins(), 900);
    step(0);

    files().setFreeBytes(0);
    logIn("bob");
    setCoins(70);
    restart();
    logIn("bob");
    logIn("ann");
    EXPECT_EQ(coins(), 900);
}

TEST_F(Persons, GetOnceWhatAnOlderVersionKeptBesideTheirSave) {
    logIn("ann");
    Saves::writeAllSaves();
    SharedManager::setSettings(SharedManager::KEY_COOKIES,
                               parseJson(R"({"wheel_boughtfbm": 2, "wheel_prizefbm": {"id": 5, "ticket": "t"},
                                             "wheel_boughtno": true, "wheel_prizeno": false})"));
    const auto spins = [](const char* account) {
        const Value save = Saves::load(account, false);
        return concat(save["wheel_bought"].toInt(), " and prize ", save["wheel_prize"]["id"].toInt());
    };
    for (int run = 0; run < 2; ++run) {
        restart();
        logIn("bob");
        EXPECT_EQ(spins(""), "0 and prize 0");
        EXPECT_EQ(spins("fbm/ann"), "2 and prize 5");
        EXPECT_EQ(spins("no"), "1 and prize 0");
    }
    logIn("ann");
    Saves::save(Value::object({{"wheel_bought", 0}, {"wheel_prize", {}}}));
    Saves::writeAllSaves();
    restart();
    EXPECT_EQ(spins("fbm/ann"), "0 and prize 0");
}

TEST_F(Persons, KeepNoCopyOfAGuestsSaveFromALoginThatHasFailed) {
    setCoins(60);
    CurrentNetwork::setNetwork(CurrentNetwork::FBMOBILE);
    Accounts::enter("ann");
    EXPECT_FALSE(Accounts::hasSave("fbm"));
    logOut();
    setCoins(70);
    logIn("ann");
    EXPECT_EQ(coins(), 70);
    EXPECT_TRUE(Accounts::hasSave("fbm/ann"));
}

TEST_F(Persons, WriteNoCopyOfAGuestsSaveThatDoesNotSaySo) {
    setCoins(60);
    appState().deactivated = true; // the login's own window lies over the game
    storageWatch().onChange = [] {
        const Value save = SharedManager::getSharedObjectData("as/fbm");
        EXPECT_TRUE(save["borrowed"].truthy() || !save["user"].isObject());
    };
    CurrentNetwork::setNetwork(CurrentNetwork::FBMOBILE);
    Accounts::enter("ann");
    storageWatch().onChange = nullptr;
}

} // namespace
} // namespace game
