// Two people and a guest who share two devices, in no order: logins are broken off, servers fail or are slow, and the
// process is killed in the middle of a turn. When all is well again, both devices have what each has paid for and won.
// For one life, run --gtest_filter=*/<number>.
#include "engine/base/Random.h"
#include "server/ClientTest.h"

#include <set>

namespace game {
namespace {

class TwoDevices : public ClientTest, public testing::WithParamInterface<int> {
protected:
    static constexpr int STEPS = 60;
    static constexpr const char* DEVICES[] = {"phone", "tablet"};

    struct Books {
        int coinPacks = 0, starterPacks = 0, spins = 0;
        std::set<int> levels;
    };

    int below(int count) { return static_cast<int>(_chance.next() * count); }
    std::string anybody() { return std::next(books.begin(), below(std::ssize(books)))->first; }

    std::vector<std::function<void()>> happenings() {
        return {
            [this] { receivePurchase(anybody()); },
            [this] { receivePurchase(anybody()); },
            [this] { winLevel(); },
            [this] { winLevel(); },
            [] { Connection::buyBoosterForSeeds(item(1)); },
            [] { Connection::sendSaveToServer(); },
            [this] { enter(networkOf(anybody())); },
            [this] { logInOrStay(); },
            [this] { take(DEVICES[below(2)]); },
            [this] { servers->setLatency(below(2) * below(3000)); },
            [this] {
                servers->fail(Service::GameServer, kit::ALL_FAULTS[below(std::size(kit::ALL_FAULTS))],
                              {.times = 1 + below(4)});
            },
        };
    }

    void receivePurchase(const std::string& account) {
        const std::string order = std::to_string(++_orders);
        const auto arrives = [&](const char* product) {
            return Connection::addPurchasedItem(product, account, false, Value::object({{"order", order}}));
        };
        Books& own = books[account];
        switch (below(3)) {
        case 0: own.coinPacks += arrives("coins_pack_100"); break;
        case 1: own.starterPacks += arrives("starterpack"); break;
        case 2: own.spins += arrives("wheel"); break;
        }
    }
    void winLevel() {
        const int level = player().mirel_level();
        if (!Accounts::hasSave(Accounts::current()))
            return;
        books[Accounts::current()].levels.insert(level);
        end(level, true);
    }
    /// After a kill. It may be the one in hand.
    void take(const char* name) {
        device = name;
        pickUp(name);
        logInOrStay();
    }
    /// A login that fails leads to the guest's save.
    void logInOrStay() {
        enter(networkOf(anybody()));
        stepUntil([this] { return !heard.empty(); }, 60'000);
        if (!connectionState().AuthSocReady)
            enter(CurrentNetwork::ADV);
    }

    void expectAll(const std::string& account) const {
        const Books& own = books.at(account);
        // A starter pack has three fireballs, and so has the shop's. When both devices have bought some, the save of
        // one stays, with the fireballs or with their price.
        const int bought = savedBoosters(ShopListItems::BOOSTER_FIREBALL) / 3 - own.starterPacks;
        EXPECT_GE(bought, 0);
        EXPECT_EQ(player().coins(), 50 + 100 * own.coinPacks + 50 * own.starterPacks - bought * item(1).chargedPrice());
        EXPECT_EQ(saved()["wheel_bought"].toInt(), own.spins);
        for (const int level : own.levels) {
            EXPECT_GT(player().mirel_level(), level);
            EXPECT_GT(UserLevels::getLevelStars(level), 0) << level;
        }
    }

    const char* device = DEVICES[0];
    std::map<std::string, Books> books = {{"adv", {}}, {"fbm/77", {}}, {"fbm/88", {}}};

private:
    RandomSource _chance{static_cast<std::uint64_t>(GetParam())};
    int _orders = 0;
};

TEST_P(TwoDevices, HaveWhatEachPersonHasPaidForAndWon) {
    const auto visitAll = [this](const std::function<void(const std::string& account)>& look) {
        for (const char* device : DEVICES) {
            pickUp(device);
            for (const auto& [account, own] : books) {
                SCOPED_TRACE(concat(account, " on the ", device));
                logIn(networkOf(account));
                step(1000);
                look(account);
            }
        }
    };
    visitAll([](const std::string&) {});
    const auto all = happenings();
    for (int count = 0; count < STEPS; ++count) {
        all[below(std::ssize(all))]();
        if (below(8) == 0)
            take(device);
        step(below(2) * below(2) * below(9000) + below(2) * below(300));
    }
    servers->mendAll();
    servers->setLatency(0);
    step(20'000);
    visitAll([](const std::string&) {});
    visitAll([this](const std::string& account) { expectAll(account); });
}

INSTANTIATE_TEST_SUITE_P(Lives, TwoDevices, testing::Range(1, 25));

} // namespace
} // namespace game
