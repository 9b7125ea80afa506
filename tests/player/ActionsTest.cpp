#include "Listening.h"
#include "core/events/EventManager.h"
#include "core/net/NetworkChecker.h"
#include "kit/Outside.h"
#include "kit/Player.h"
#include "player/PlayerHost.h"
#include "player/actions/ActionsBoosters.h"
#include "player/actions/ActionsCoins.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "state/CurrentNetwork.h"
#include "state/NetworkEvent.h"

namespace game {
namespace {

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

struct PriceActions : kit::PlayerTest {
    PriceActions() { kit::givePlayer({.mirelLevel = 1005}); }

    /// The backend answers with `replies`, and fails where that has nothing.
    void connect() {
        playerHost().callMobileServer = [this](const std::string& method) {
            ++requests[method];
            const Deferred<Value> reply;
            replies.contains(method) ? reply.resolve(json(replies[method])) : reply.reject("Timeout");
            return reply.promise();
        };
        setOnline(true);
    }

    static void setOnline(bool online) {
        kit::serve(NetworkChecker::DEFAULT_PING_URL, "ok", online ? 200 : 500);
        NetworkChecker::checkNetwork();
        step(10);
    }

    void offer(const std::string& actions) {
        replies[BOOSTERS] = R"({"actions": )" + actions + "}";
        connect();
        ActionsBoosters::init();
        step(10);
    }

    static void authenticate() {
        EventManager::dispatch(NetworkEvent(NetworkEvent::AUTH_OK));
        step(10);
    }

    static std::vector<int> visible() {
        std::vector<int> ids;
        for (const BoosterAction& action : ActionsBoosters::actions())
            ids.push_back(action.id);
        return ids;
    }

    static int priceOf(int id) { return ShopListItems::getBoosterById(id)->getPrice(); }

    static constexpr const char* BOOSTERS = "get_actions_boosters";
    static constexpr const char* COINS = "get_actions_coins";
    std::map<std::string, std::string> replies;
    std::map<std::string, int> requests;
};

TEST_F(PriceActions, ADiscountEndsWhenBoughtUpAndEachSaveCountsForItself) {
    const std::string fireballs = R"([{"id": 1, "name": "a", "available_count": 2, "timeleft": 600, "sale": 30}])";
    offer(fireballs);
    EXPECT_THAT(visible(), ElementsAre(1));
    ActionsBoosters::buyBooster(1);
    EXPECT_EQ(priceOf(1), 41);

    int priceSeenByTheShop = 0;
    const Token shop = ActionsBoosters::dispatcher().on("change", nullptr, [&] { priceSeenByTheShop = priceOf(1); });
    ActionsBoosters::buyBooster(1);
    EXPECT_EQ(priceSeenByTheShop, 59);
    ActionsBoosters::dispatcher().off(shop);
    step(10);

    restartWithPlayer();
    offer(fireballs);
    EXPECT_THAT(visible(), IsEmpty());

    CurrentNetwork::setNetwork("fbm");
    kit::givePlayer({.mirelLevel = 1005});
    Saves::save(json(R"({"mobile_actions": null})"));
    replies.clear();
    authenticate();
    EXPECT_THAT(visible(), ElementsAre(1));
}

TEST_F(PriceActions, ADiscountCountsForItselfWhereASaleOfTheCatalogIsBoughtUp) {
    ShopListItems::initList({json(R"({"id": 1, "price": 59, "action_limit_buy": 1, "buy_count": 1})")});
    offer(R"([{"id": 1, "name": "a", "available_count": 1, "timeleft": 600, "sale": 30}])");
    EXPECT_THAT(visible(), ElementsAre(1));
    EXPECT_EQ(priceOf(1), 41);
}

TEST_F(PriceActions, OnlyWhatSuitsThePlayerIsVisible) {
    offer(R"({"10": {"id": 110, "name": "long", "available_count": 1, "timeleft": 9e6},
              "2": {"id": 114, "name": "short", "available_count": 1, "timeleft": 9e6},
              "3": {"id": 2, "name": "locked", "available_count": 1, "timeleft": 9e6},
              "4": {"id": 999, "name": "unknown", "available_count": 1, "timeleft": 9e6},
              "5": null,
              "6": {"id": 17, "name": "open", "available_count": 1, "timeleft": 9e6},
              "11": {"id": 5, "available_count": 1},
              "12": {"id": 6, "name": "after the nameless one", "available_count": 1}})");
    EXPECT_THAT(visible(), ElementsAre(114, 17));
    turnClock(7 * 86400);
    authenticate();
    EXPECT_THAT(visible(), ElementsAre(17, 110));
    UserBoosters::addToBooster(113, 1, 100);
    EXPECT_THAT(visible(), ElementsAre(17));
}

TEST_F(PriceActions, OneThatRunsOutIsAskedForAgainAndRemovedEvenWhenThatFails) {
    offer(R"([{"id": 1, "name": "a", "available_count": 1, "timeleft": 5, "sale": 50}])");
    replies.clear();
    step(4000);
    EXPECT_THAT(visible(), ElementsAre(1));
    EXPECT_EQ(priceOf(1), 30);
    step(1100);
    EXPECT_THAT(visible(), IsEmpty());
    EXPECT_EQ(priceOf(1), 59);
    EXPECT_EQ(requests[BOOSTERS], 2);
}

TEST_F(PriceActions, ALoadWaitsForTheInternetAndAReplyWithoutActionsChangesNothing) {
    const auto changes = listenTo(ActionsCoins::dispatcher());
    connect();
    EXPECT_EQ(requests[COINS], 1); // the one of the start, which had been offline; it has failed
    replies[COINS] = R"({"actions": [{"id": 3, "bonus": 1, "timeleft": 99}, {"id": 777, "bonus": 5},
                                     {"id": "3", "bonus": 20, "timeleft": 99}, {"id": 30, "booster": 17}]})";
    setOnline(false);
    setOnline(true);
    replies[COINS] = "{}";
    ActionsCoins::init();
    authenticate();
    EXPECT_EQ(requests[COINS], 3);
    EXPECT_THAT(changes->takeTypes(), SizeIs(1));
    EXPECT_EQ(ActionsCoins::getAction(3)->bonus, 20);
    EXPECT_TRUE(ActionsCoins::isActions("paid_new"));
    EXPECT_FALSE(ActionsCoins::isActions("paid"));
}

} // namespace
} // namespace game
