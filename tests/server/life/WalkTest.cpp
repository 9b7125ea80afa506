// Three people use three devices with wrong clocks, one after the other, and most sessions end in step with the
// servers: nothing changes but what was done. For one life, run --gtest_filter=*/<number>.
#include "engine/base/Random.h"
#include "player/catalog/SeedPacksList.h"
#include "server/ClientTest.h"
#include "tools/server/game/Mail.h"

namespace game {
namespace {

class Walk : public ClientTest, public testing::WithParamInterface<int> {
protected:
    static constexpr int SESSIONS = 40;
    static constexpr int HOUR = 3600;
    static constexpr int TIMED_ITEMS[] = {101, 110, 113, 114};

    struct Books {
        int coins = 50, level = 1020, spins = 0;
        std::map<int, int> boosters, stars;
        std::map<int, double> ends; ///< of timed items, by `time()`
        std::string heldBy;         ///< the device with what no server knows yet
    };
    struct Happening {
        const char* name;
        std::function<void()> happen;
    };

    int below(int count) { return static_cast<int>(_chance.next() * count); }
    std::string anybody() { return std::next(books.begin(), below(std::ssize(books)))->first; }
    Books& mine() { return books.at(who); }

    /// The true one. Where nobody knows it, the latest that the only clock has shown.
    double time() {
        const double now = wallMs() / 1000 - _clockErrors[_device];
        return isOneClock ? _latest = std::max(_latest, now) : now;
    }
    void turnClock(int seconds) {
        time();
        wait(seconds);
    }

    // A session.
    void use(const std::string& device, const std::string& account) {
        _story += concat("\n-- ", account, " on the ", device);
        Saves::writeAllSaves();
        wait(-_clockErrors[_device]);
        _device = device;
        if (!isOneClock && below(3) == 0)
            _clockErrors[device] = (below(2000) - 1000) * HOUR;
        wait(_clockErrors[device]);
        pickUp(device);
        who = account;
        logIn(networkOf(account));
        step(8000);
    }
    void playOnAfterAKill() {
        servers->mendAll();
        servers->setLatency(0);
        use(_device, who);
    }

    std::vector<Happening> happenings() {
        return {
            {"earns coins", [this] { earn(10); }},
            {"buys coins", [this] { buyCoins(); }},
            {"buys somebody a spin", [this] { buySpin(); }},
            {"buys fireballs", [this] { buyFireballs(); }},
            {"uses a fireball", [this] { useFireball(); }},
            {"buys a timed item", [this] { buyTime(); }},
            {"buys another", [this] { buyTime(); }},
            {"wins a level", [this] { win(); }},
            {"wins another", [this] { win(); }},
            {"is killed in a winner bonus", [this] { winAndBeKilled(); }},
            {"opens a gift", [this] { openGift(); }},
            {"takes the daily bonus", [this] { takeDailyBonus(); }},
            {"waits", [this] { turnClock(below(20) * HOUR); }},
        };
    }

    void earn(int coins) {
        Connection::sendAddCoins(coins);
        mine().coins += coins;
    }
    void receive(const char* product, const std::string& account) {
        const Value order = Value::object({{"order", std::to_string(++_orders)}});
        ASSERT_TRUE(Connection::addPurchasedItem(product, account, false, order));
    }
    void buyCoins() {
        receive("coins_pack_100", who);
        mine().coins += 100;
    }
    void buySpin() {
        const std::string account = anybody();
        Books& books = this->books.at(account);
        if (!Accounts::hasSave(account) || (!books.heldBy.empty() && books.heldBy != _device))
            return;
        receive("wheel", account);
        ++books.spins;
        if (account != who)
            books.heldBy = _device;
    }
    bool buy(int id) {
        if (mine().coins < item(id).chargedPrice())
            return false;
        mine().coins -= item(id).chargedPrice();
        return Connection::buyBoosterForSeeds(item(id));
    }
    void buyFireballs() {
        if (buy(1))
            mine().boosters[ShopListItems::BOOSTER_FIREBALL] += 3;
    }
    void useFireball() {
        if (mine().boosters[ShopListItems::BOOSTER_FIREBALL] == 0)
            return;
        UserBoosters::addToBooster(ShopListItems::BOOSTER_FIREBALL, -1);
        --mine().boosters[ShopListItems::BOOSTER_FIREBALL];
    }
    static int timeLeft(int id) {
        UserBooster* timed = UserBoosters::getBooster(id);
        return timed ? timed->timeLeftSec() : 0;
    }
    void buyTime() {
        const int id = TIMED_ITEMS[below(std::size(TIMED_ITEMS))], before = timeLeft(id);
        if (!buy(id))
            return;
        ASSERT_EQ(timeLeft(id), before + item(id).expiresSec());
        mine().ends[id] = wallMs() / 1000 - _clockErrors[_device] + timeLeft(id);
    }
    void win() {
        const int level = mine().level - below(2), stars = 1 + below(3);
        start();
        step(0);
        UserLevels::addLevelWin(level, 1000, stars);
        Connection::endGame(level, 1000, Game::END_GAME_WIN, {}, stars);
        screenState().screen = MIRELWORLD_SCREEN;
        noteWin(level, stars);
    }
    void winAndBeKilled() {
        start();
        step(0);
        Connection::secureWin(mine().level, 1000, 2, {ShopListItems::BOOSTER_TORNADO});
        step(below(2) * 50);
        ++mine().boosters[ShopListItems::BOOSTER_TORNADO];
        noteWin(mine().level, 2);
        playOnAfterAKill();
        Connection::countSecuredWin();
        kit::loadPlayer();
        Connection::sendSaveToServer();
        step(8000);
    }
    void noteWin(int level, int stars) {
        mine().stars[level] = std::max(mine().stars[level], stars);
        mine().level = std::max(mine().level, level + 1);
    }
    void openGift() {
        const std::string& id = facebook->me->network_id;
        const Value account = servers->account(id).copy();
        backend::deliver(account, "1", backend::Kind::GIFT, Value::object(), servers->settings().now());
        servers->setAccount(id, account);
        Connection::acceptRequest(Value::object({{"friend_id", "1"}, {"request_id", backend::Kind::GIFT}}));
        step(20'000); // all that is being sent goes first
        mine().coins += 3;
    }
    /// However often it is asked for, and whatever fails meanwhile.
    void takeDailyBonus() {
        const auto prizeOf = [](const Value& offer) { return offer["list"][offer["active"].toText()]; };
        const Value offer = SeedPacksList::dailyBonus();
        if (!SeedPacksList::isDailyBonus())
            return;
        Value prize = prizeOf(offer);
        for (const char* name : {"accept_daily_bonus", "save"})
            if (below(2) == 0)
                servers->fail(Service::GameServer, kit::ALL_FAULTS[below(std::size(kit::ALL_FAULTS))],
                              {.times = 1 + below(5), .name = name});
        Connection::getDailyBonus();
        step(below(2) * 60'000);
        playOnAfterAKill();
        if (const Value now = SeedPacksList::dailyBonus();
            SeedPacksList::isDailyBonus() && now["number"] == offer["number"]) {
            prize = prizeOf(now); // of another day of the cycle, if this one has passed
            Connection::getDailyBonus();
        }
        step(3000);
        if (isOneClock && SeedPacksList::dailyBonus()["number"] == offer["number"])
            return; // it has come to a day again that had its bonus
        if (prize["type"] == "coins")
            mine().coins += prize["count"].toInt();
        else
            mine().boosters[prize["id"].toInt()] += prize["count"].toInt();
    }

    void expectNothingElse() {
        SCOPED_TRACE(_story);
        ASSERT_EQ(player().coins(), mine().coins);
        ASSERT_EQ(user()["coins"], mine().coins);
        for (const auto& [id, count] : mine().boosters)
            ASSERT_EQ(UserBoosters::getCountById(id), count) << id;
        for (const int id : TIMED_ITEMS) {
            const double due = std::max(0.0, mine().ends[id] - time());
            ASSERT_GE(timeLeft(id), due - 60) << id;
            if (!isOneClock)
                ASSERT_LE(timeLeft(id), due + 60) << id;
        }
        ASSERT_EQ(player().mirel_level(), mine().level);
        for (const auto& [level, stars] : mine().stars)
            ASSERT_EQ(UserLevels::getLevelStars(level), stars) << level;
        ASSERT_EQ(saved()["wheel_bought"].toInt(), mine().spins);
    }

    void walk();

    std::map<std::string, Books> books = {{"fbm/77", {}}, {"fbm/88", {}}, {"fbm/99", {}}};
    std::string who;
    bool isOneClock = false;

private:
    RandomSource _chance{static_cast<std::uint64_t>(GetParam())};
    std::map<std::string, int> _clockErrors = {{"phone", 0}, {"tablet", 0}, {"laptop", 0}}; ///< seconds
    std::string _device = "phone", _story;
    double _latest = 0;
    int _orders = 0;
};

void Walk::walk() {
    servers->settings().now = [this] { return static_cast<int64_t>(wallMs() / 1000 - _clockErrors[_device]); };
    for (const auto& [account, own] : books) {
        use("phone", account);
        setUser(R"({"mirel_level": 1020})");
        Connection::sendSaveToServer();
        step(3000);
    }
    const std::vector<Happening> all = happenings();
    for (int session = 0; session < SESSIONS; ++session) {
        if (isOneClock && below(3) == 0)
            turnClock((below(100) - 50) * HOUR);
        const std::string account = anybody(), held = std::exchange(books[account].heldBy, "");
        servers->setLatency(0);
        use(held.empty() ? std::next(_clockErrors.begin(), below(3))->first : held, account);
        servers->setLatency(below(2) * below(2000));
        ASSERT_NO_FATAL_FAILURE(expectNothingElse());
        for (int count = below(7); count > 0; --count) {
            const auto& [name, happen] = all[below(std::ssize(all))];
            _story += concat("\n  ", name);
            ASSERT_NO_FATAL_FAILURE(happen());
            step(below(2) * below(300));
            ASSERT_NO_FATAL_FAILURE(expectNothingElse());
        }
        if (below(4) == 0) {
            mine().heldBy = _device;
        } else {
            Connection::sendSaveToServer();
            step(9000);
        }
        turnClock(below(2) * below(40) * HOUR);
    }
}

TEST_P(Walk, ChangesNothingButWhatIsDone) {
    walk();
}

TEST_P(Walk, ChangesNothingAlsoWhereTheServersHaveTheMachinesOwnWrongClock) {
    isOneClock = true;
    servers->settings().address = "http://127.0.0.1";
    walk();
}

INSTANTIATE_TEST_SUITE_P(Lives, Walk, testing::Range(1, 25));

} // namespace
} // namespace game
