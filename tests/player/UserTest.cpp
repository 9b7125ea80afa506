#include "player/User.h"

#include "Listening.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "kit/Player.h"
#include "player/PlayerHost.h"
#include "player/catalog/LocationList.h"
#include "state/ServerClock.h"
#include "state/SharedManager.h"

namespace game {
namespace {

using testing::ElementsAre, testing::IsEmpty;

constexpr const char* COINS = GameEvent::GAME_COINS_CHANGED;
constexpr const char* LIFE = GameEvent::GAME_LIFE_CHANGED;
constexpr const char* COUNTDOWN = GameEvent::GAME_LIFE_RESTORE_TIME_CHANGED;
constexpr const char* LEVEL = GameEvent::USER_LEVEL_UPDATE;

struct PlayerModel : kit::PlayerTest {
    Ref<Listener> bus = listenTo(EventManager::bus(), {COINS, LIFE, COUNTDOWN, LEVEL});
};

TEST_F(PlayerModel, TellsEachKindOfChangeOnceOnTheNextTurn) {
    player().setLife(player().life());
    player().setLifeRestoredSec(10);
    player().setCoins(7);
    player().setLife(2);
    player().setLevel(player().level());
    EXPECT_THAT(bus->takeTypes(), IsEmpty());
    step(0);
    EXPECT_THAT(bus->takeTypes(), ElementsAre(LIFE, COINS));
}

TEST_F(PlayerModel, TakesOverASaveAtOnceButWhatListenersChangeComesLater) {
    EventManager::add(COINS, bus, [] { player().setLevel(9); });
    player().updateFromObject(json(R"({"ab_test_mob": "2M"})"));
    player().updateFromObject(json(R"({"coins": "70", "life_restored_sec": 5, "my_time": 6, "map_tutorial": 0,
                                       "user_id": 123, "ab_test_mob": null, "unknown": [1]})"));
    EXPECT_THAT(bus->takeTypes(), ElementsAre(COUNTDOWN, COINS));
    step(0);
    EXPECT_THAT(bus->takeTypes(), ElementsAre(LEVEL));
    EXPECT_EQ(player().coins(), 70);
    EXPECT_EQ(player().timeLeftForNewLife, 6);
    EXPECT_EQ(player().user_id, "123");
    EXPECT_FALSE(player().map_tutorial);
    EXPECT_TRUE(player().hasABtest({"2L", "2M"}));
    EXPECT_FALSE(player().hasABtest({"2L"}));
}

TEST_F(PlayerModel, MayBeReplacedByOneOfItsOwnListeners) {
    EventManager::add(COINS, bus, replacePlayer);
    player().updateFromObject(json(R"({"coins": 1, "life": 1})"));
    EXPECT_THAT(bus->takeTypes(), ElementsAre(COINS, LIFE));
    EXPECT_EQ(player().mirel_level(), 0);
}

TEST_F(PlayerModel, ReportsAnEmptyPurseAndIgnoresCoinsWhileLocked) {
    int reports = 0;
    playerHost().coinsNoneLeft = [&] { ++reports; };
    User::setLockUpdateUserCoins(true);
    player().setCoins(0);
    step(0);
    EXPECT_EQ(player().coins(), 50);
    EXPECT_THAT(bus->takeTypes(), IsEmpty());
    User::setLockUpdateUserCoins(false);
    player().setCoins(0);
    EXPECT_EQ(reports, 1);
}

TEST_F(PlayerModel, LevelsStayInsideTheirWorldAndOnlyAnAdvanceIsALevelUp) {
    const int last = LocationList::finalLevelMirelWorld();
    const struct {
        int from, written, stored;
        bool levelUp;
    } cases[] = {{1001, 999, 1001, false},
                 {1005, 1006, 1006, true},
                 {1006, 1005, 1005, false},
                 {last - 1, last + 9, last, true},
                 {last, last + 1, last, false}};
    for (const auto& [from, written, stored, levelUp] : cases) {
        replacePlayer();
        player().setMirelLevel(from);
        EXPECT_FALSE(player().mirelWorldLevelUp());
        player().setMirelLevel(written);
        EXPECT_EQ(player().mirel_level(), stored) << written;
        EXPECT_EQ(player().mirelWorldLevelUp(), levelUp) << written;
    }
    player().setLevel(300);
    EXPECT_EQ(player().level(), 240);
}

TEST_F(PlayerModel, TheCountdownIsNotRestartedByTheSameValue) {
    engine().stop();
    player().setLifeRestoredSec(18);
    step(6500);
    player().setLifeRestoredSec(18);
    EXPECT_EQ(player().lifeRestoreRemainingTime(), 12);
    step(11'400);
    EXPECT_EQ(player().lifeRestoreRemainingTime(), 1) << "the life is not there yet";
    step(100);
    EXPECT_EQ(player().lifeRestoreRemainingTime(), 0);
}

TEST_F(PlayerModel, ThePayerCodeTellsHowRecentTheLastPurchaseIs) {
    player().is_paid = User::PAID_NEW;
    EXPECT_EQ(player().is_crosspromo_paid(), 2);
    SharedManager::setSetting(SharedManager::KEY_COOKIES, SharedManager::KEY_CROSSPROMO_PURCHASE,
                              ServerClock::getUnixTime());
    turnClock(3 * 86400);
    EXPECT_EQ(player().is_crosspromo_paid(), 3);
    turnClock(1);
    EXPECT_EQ(player().is_crosspromo_paid(), 4);
    player().is_paid = User::UNPAID;
    EXPECT_EQ(player().is_crosspromo_paid(), 1);
}

using PlayerWithoutConfiguration = kit::EngineTest;

TEST_F(PlayerWithoutConfiguration, HasThreeLivesAndNoLastLevel) {
    player().updateFromObject(json(R"({"level": 300, "mirel_level": 5000})"));
    EXPECT_EQ(player().max_life(), 3);
    EXPECT_EQ(player().level(), 300);
    EXPECT_EQ(player().mirel_level(), 5000);
}

} // namespace
} // namespace game
