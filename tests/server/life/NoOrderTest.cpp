// A life in no order: whatever the player, the store, the servers, the disk and the clock do, and however little time
// lies between, the books balance after every step. For one life, run --gtest_filter=*/<number>.
#include "core/events/BodyEvent.h"
#include "engine/base/Random.h"
#include "engine/io/Files.h"
#include "server/ClientTest.h"
#include "state/Dispatchers.h"

namespace game {
namespace {

class NoOrder : public ClientTest, public testing::WithParamInterface<int> {
protected:
    static constexpr int STEPS = 80;
    static constexpr int64_t MUCH_ROOM = 1'000'000'000;

    // What an account should have, reckoned here apart from the game. The defaults are what a new
    // account starts with. Lives are left out, and just their range is checked.
    struct Books {
        int coins = 50;
        int fireballs = 0;
        int level = 1001;
    };
    struct Happening {
        const char* name;
        std::function<void()> begin;
    };

    // Gives 0 to count - 1, as long as next() stays below 1: 0.99 * 3 is cut to 2.
    int below(int count) { return static_cast<int>(_chance.next() * count); }
    std::string anybody() { return std::next(books.begin(), below(std::ssize(books)))->first; }
    // Throws if the account logged in has no books, so each account that a happening can lead to
    // must be listed in them.
    Books& mine() { return books.at(Accounts::current()); }

    std::vector<Happening> happenings() {
        return {
            {"a purchase arrives", [this] { receivePurchase(); }},
            {"coins are earned", [this] { earn(7); }},
            {"fireballs are bought", [this] { buyFireballs(); }},
            {"a fireball is used", [this] { useFireball(); }},
            {"a level is won", [this] { winLevel(); }},
            {"somebody logs in", [this] { enter(networkOf(anybody())); }},
            {"a server fails", [this] { failSomewhere(); }},
            {"the servers grow slow", [this] { servers->setLatency(below(400)); }},
            {"the clock jumps", [this] { wait(below(20'000) - 10'000); }},
            {"the disk is full", [] { files().setFreeBytes(0); }},
            {"the disk has room", [] { makeRoom(); }},
            {"a purchase arrives just before a kill", [this] { beKilled(); }},
        };
    }

    // The account need not be the one logged in. A refused purchase leaves the function before
    // anything is booked.
    void receivePurchase() {
        const std::string account = anybody();
        ASSERT_TRUE(Connection::addPurchasedItem("coins_pack_100", account));
        books[account].coins += 100;
    }
    void earn(int coins) {
        Connection::sendAddCoins(coins);
        mine().coins += coins;
    }
    void buyFireballs() {
        const int price = item(1).chargedPrice();
        // The order matters: with too few coins in the books no purchase is tried, and one that is
        // refused is not booked.
        if (mine().coins < price || !Connection::buyBoosterForSeeds(item(1)))
            return;
        mine().coins -= price;
        mine().fireballs += 3;
    }
    void useFireball() {
        if (mine().fireballs == 0)
            return;
        UserBoosters::addToBooster(ShopListItems::BOOSTER_FIREBALL, -1);
        --mine().fireballs;
    }
    void winLevel() {
        start();
        step(0);
        // The level comes from the books, so they must agree with the game before the win as well
        // as after it.
        end(mine().level, true);
        ++mine().level;
    }
    void failSomewhere() {
        // One to three requests fail.
        servers->fail(below(2) == 0 ? Service::SaveBackend : Service::GameServer,
                      kit::ALL_FAULTS[below(std::size(kit::ALL_FAULTS))], {.times = 1 + below(3)});
    }
    /// What the disk has refused is written when the application next goes to the background.
    static void makeRoom() {
        // Room has to come first, or the save that the event sets off would be refused again.
        files().setFreeBytes(MUCH_ROOM);
        GLOBAL_DISPATCHER().dispatch(BodyEvent(BodyEvent::SAVE_PROGRESS));
    }
    // Room and a turn first let earlier changes reach the disk, since without them more than the
    // purchase would be at stake. Between the purchase and the kill there is no turn, so the
    // purchase must be kept by its own call.
    void beKilled() {
        makeRoom();
        step(0);
        receivePurchase();
        relaunch();
        enter(networkOf(anybody()));
    }

    // Looks at the saves of all accounts, not just the current one, so that a change booked to the
    // wrong person shows. A failed assertion leaves just this function, which is why the callers
    // wrap it.
    void expectBalance() {
        for (const auto& [account, own] : books) {
            SCOPED_TRACE(account);
            ASSERT_EQ(user(account)["coins"], own.coins);
            ASSERT_EQ(savedBoosters(ShopListItems::BOOSTER_FIREBALL, account), own.fireballs);
            ASSERT_EQ(user(account)["mirel_level"], own.level);
            // Jumps of the clock in both directions may change the lives, but must not take them
            // out of 0 to 5.
            ASSERT_THAT(user(account)["life"].toInt(), testing::AllOf(testing::Ge(0), testing::Le(5)));
        }
    }

    std::map<std::string, Books> books = {{"no", {}}, {"fbm/77", {}}, {"fbm/88", {}}};

private:
    // Seeded with the test's parameter, so that each life has its own course.
    RandomSource _chance{static_cast<std::uint64_t>(GetParam())};
};

TEST_P(NoOrder, LosesNothingAndGainsNothing) {
    // Each account is logged in once before the first check, so that it has a save to compare with
    // its books.
    for (const auto& [account, own] : books)
        logIn(networkOf(account));
    const std::vector<Happening> all = happenings();
    std::string story;
    for (int count = 0; count < STEPS; ++count) {
        const auto& [name, begin] = all[below(std::ssize(all))];
        // The long part counts one time in four and the short one every other time, so at least
        // three pauses in eight are zero.
        const int pause = below(2) * below(2) * below(9000) + below(2) * below(200); // often none: not even a turn
        story += concat("\n  ", name, ", ", pause, " ms");
        SCOPED_TRACE(story);
        begin();
        // Checked before any turn has run, and again after the pause: neither the call nor the
        // answers that come later may upset the books.
        ASSERT_NO_FATAL_FAILURE(expectBalance());
        if (pause > 0)
            step(pause);
        ASSERT_NO_FATAL_FAILURE(expectBalance());
    }

    SCOPED_TRACE(story);
    // Servers and disk are put right before the wait, so that what is still outstanding can get
    // through in it.
    servers->mendAll();
    makeRoom();
    step(20'000);
    for (const auto& [account, own] : books) {
        logIn(networkOf(account));
        EXPECT_EQ(player().coins(), own.coins);
        EXPECT_EQ(UserBoosters::getCountById(ShopListItems::BOOSTER_FIREBALL), own.fireballs);
        EXPECT_EQ(player().mirel_level(), own.level);
        // The guest's save is found at the server by its kelto_id, the others by the person's
        // network id.
        const Value kept = CurrentNetwork::isNO() ? servers->saveOf("kelto_id=" + saved()["kelto_id"].toText())
                                                  : servers->account(facebook->me->network_id)["save"];
        EXPECT_EQ(kept["user"]["coins"], own.coins) << "at the server of " << account;
    }
}

// Seeds 1 to 24, as the end is left out. The number in a test's name counts from 0, so /0 is the
// life with seed 1.
INSTANTIATE_TEST_SUITE_P(Lives, NoOrder, testing::Range(1, 25));

} // namespace
} // namespace game
