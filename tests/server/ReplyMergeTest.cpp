#include "server/replies/ReplyMerge.h"

#include "rules/LevelParams.h"
#include "server/ClientTest.h"
#include "social/friends/FriendsManager.h"
#include "state/Dispatchers.h"

namespace game {
namespace {

using testing::ElementsAre;

class Merge : public LocalTest {
protected:
    static Value merge(std::string_view reply) { return Connection::processResponseObject(json(reply)); }
};

TEST_F(Merge, EachFieldOfTheUserHasItsRule) {
    const struct {
        const char* field;
        Value before;
        Value sent;
        Value after;
    } cases[] = {
        {"life", 2, 0, 2},
        {"life", 2, "4", 4},
        {"coins", 50, -7, 0},
        {"coins", 50, 5e9, 2147483647},
        {"coins", 50, "many", 50},
        {"mirel_level", 1005, Value::object(), 1005},
        {"map_tutorial", true, false, false},
        {"ab_test_mob", "2L", "", ""},
        {"is_paid", 0, 1, 1},
        {"is_paid", 2, 1, 2},
        {"first_vip_duration", 9, -1, 0},
        {"hero", 1, 2, 1},
    };
    for (const auto& [field, before, sent, after] : cases) {
        setUser(writeJson(Value::object({{field, before}, {"life_time", ServerClock::getUnixTime()}})));
        ReplyMerge::mergeUser(Value::object({{field, sent}}));
        EXPECT_EQ(user()[field], after) << field << " " << sent.toText();
    }
}

TEST_F(Merge, AReplyLeavesTheCoinsAloneWhileSomeAreBeingAdded) {
    Connection::sendAddCoins(7);
    merge(R"({"user": {"coins": 20, "life": 2}})");
    step(0);
    EXPECT_EQ(player().coins(), 57);
    EXPECT_EQ(player().life(), 2);
}

TEST_F(Merge, AnErrorOrAListThatIsNoneChangesNothing) {
    kit::givePlayer({.mirelLevel = 1003, .boosters = {{17, 2}}});
    Saves::save(json(R"({"future": {"a": 1}})"));
    EXPECT_TRUE(merge(R"({"status": "error", "user": {"coins": 9}})").isNull());
    EXPECT_TRUE(merge(R"({"error": "invalid_game_version", "user": {"coins": 9}})").isNull());
    EXPECT_EQ(merge(R"({"levels": "x", "user_boosters": 7, "user": "me", "rolled": 1})")["rolled"], 1);
    merge(R"({"levels": null})");

    EXPECT_EQ(player().coins(), 50);
    EXPECT_EQ(saved()["levels"].size(), 2u);
    EXPECT_EQ(UserLevels::getLevelStars(1002), 2);
    EXPECT_EQ(savedBoosters(17), 2);
    EXPECT_EQ(saved()["future"]["a"], 1);
}

TEST_F(Merge, AListMayComeAsAnObject) {
    merge(R"({"levels": {"0": {"level_id": 1001, "stars": 1}, "2": {"level_id": 1003, "stars": 3}},
              "user_boosters": {"5": {"booster_id": 17, "count": 4}}})");
    EXPECT_EQ(UserLevels::getLevelStars(1003), 3);
    EXPECT_EQ(saved()["levels"].size(), 2u);
    EXPECT_EQ(UserBoosters::getCountById(17), 4);
}

TEST_F(Merge, AServerFarAheadIsBelievedOnlyWithAUser) {
    const struct {
        int ahead;
        bool withUser;
        int offset;
    } cases[] = {{299, false, 299}, {300, false, 299}, {-9000, false, -9000}, {400, true, 400}};
    for (const auto& [ahead, withUser, offset] : cases) {
        Value reply = Value::object({{"timestamp", ServerClock::getLocalUnixTime() + ahead}});
        Connection::processResponseObject(withUser ? reply.set("user", Value::object()) : reply);
        EXPECT_EQ(ServerClock::getUnixTime() - ServerClock::getLocalUnixTime(), offset) << ahead;
    }
    Connection::sendAddCoins(1);
    wait(3);
    step(0);
    EXPECT_EQ(ServerClock::getUnixTime() - ServerClock::getLocalUnixTime(), 400) << "after an emulated reply";
}

TEST_F(Merge, TheWaitForALifeIsTheReplysOwn) {
    merge(R"({"user": {"life": 2, "life_restored_sec": 600, "life_time": 5}})");
    EXPECT_EQ(player().lifeRestoreRemainingTime(), 600);

    const std::int64_t stamp = ServerClock::getUnixTime() - 100;
    merge(concat(R"({"levels": [{"level_id": 1001}], "user": {"life_restored_sec": 600, "life_time": )", stamp, "}}"));
    EXPECT_EQ(player().lifeRestoreRemainingTime(), 1700) << "a reply that is ahead knows when the period began";
}

TEST_F(Merge, ALoginFillsTheModelsFromTheSave) {
    kit::givePlayer({.mirelLevel = 1003, .coins = 80, .boosters = {{17, 2}}});
    Connection::saveMapTutor();
    step(0);
    relaunch();
    Saves::save(json(R"({"cheater": true})"));
    merge(R"({"act": "auth", "isFirstSync": 1})");

    EXPECT_EQ(player().coins(), 80);
    EXPECT_FALSE(player().map_tutorial);
    EXPECT_EQ(UserLevels::getLevelStars(1002), 2);
    EXPECT_EQ(UserBoosters::getCountById(17), 2);
    EXPECT_TRUE(UserCraftItems::isUserHave(UserCraftItems::HOUSE_ID));
    EXPECT_TRUE(connectionState().isFirstSync);
    EXPECT_FALSE(saved()["cheater"].truthy());
}

TEST_F(Merge, RewardsComeOnTopOfWhatTheSameReplySets) {
    merge(R"({"mail_rewards": [{"type": "coins", "count": 5}, {"type": "hat", "count": 1}, {"type": "life", "count": 1},
                               {"type": "item", "id": 17, "count": 2}, {"type": "coins", "count": 6}],
              "user": {"coins": 100, "life": 1, "life_restored_sec": 900},
              "user_boosters": [{"booster_id": 17, "count": 1}]})");
    Connection::giveOffersRewards(json(R"([{}, {"prize": [{"type": "booster_18", "count": 2},
        {"type": "coins", "count": 0}, {"type": "lives", "count": 1}, {"type": "booster_19", "count": 0}]}])"));
    step(0);
    EXPECT_EQ(player().coins(), 111);
    EXPECT_EQ(player().life(), 3);
    EXPECT_THAT((std::vector{savedBoosters(17), savedBoosters(18), savedBoosters(19)}), ElementsAre(3, 2, 0));
}

TEST_F(Merge, TopsTellAnEmptyListFromNone) {
    const FriendsManager& friends = FriendsManager::instance();
    merge(
        R"({"next_top": {"id": 1, "top": false}, "new_game": {"id": 2, "top": false}, "curr_top": {"id": 3, "top": [{}]}})");
    merge(R"({"new_game": "no_life", "new_hardcore_game": "no_life"})");
    EXPECT_EQ(friends.getTopScoresByLevel(1), nullptr);
    EXPECT_THAT(friends.getTopScoresByLevel(2), testing::Pointee(testing::IsEmpty()));
    EXPECT_NE(friends.getTopScoresByLevel(3), nullptr);
    EXPECT_EQ(friends.getTopScoresByLevel(0), nullptr);
}

using SocialCommands = FacebookTest;

TEST_F(SocialCommands, ALevelsTopArrivesExactlyOnceWhateverHappens) {
    int updates = 0;
    GLOBAL_DISPATCHER().on(NetworkEvent::LEADERBOARD_UPDATE, nullptr, [&] { ++updates; });
    const auto topOf = [&](int level) {
        updates = 0;
        Connection::loadLevelTopResults(level);
        step(6000);
        EXPECT_EQ(updates, 1);
        EXPECT_EQ(LevelParams::getLevelData(level)["id"], level);
        return FriendsManager::instance().getTopScoresByLevel(level)->size();
    };
    end(1001, true);
    EXPECT_EQ(topOf(1001), 1u);
    servers->fail(Service::GameServer, Fault::Silence);
    EXPECT_EQ(topOf(1002), 0u);
    gameServerSays(R"({"status": "error"})");
    EXPECT_EQ(topOf(1003), 0u);
    logIn(CurrentNetwork::NO);
    EXPECT_EQ(topOf(1004), 0u);
}

TEST_F(SocialCommands, ASlowReplyDoesNotTurnTheClockBack) {
    servers->setLatency(2500);
    start();
    Connection::openLocation();
    step(2000);
    end(1001, false);
    step(1000);
    Connection::checkUserLife();
    EXPECT_EQ(player().life(), 4) << "the loss lay in the future, and all lives came back";
}

TEST_F(SocialCommands, AReplyThatSleptWithTheMachineDoesNotTurnTheClockBack) {
    constexpr int HOUR = 3600;
    const struct {
        const char* network;
        void (*ask)();
    } cases[] = {
        {CurrentNetwork::FBMOBILE, [] { Connection::openLocation(); }},
        {CurrentNetwork::NO,
         [] { Connection::sendSaveToMobServer(false, "", Connection::MOBILE_METHOD_GET_TIME, {}, {}); }},
    };
    for (const auto& [network, ask] : cases) {
        SCOPED_TRACE(network);
        logIn(network);
        UserBoosters::addToBooster(item(ShopListItems::VIP_SUBSCRIPTION_3_DAY).id(), 1, 48 * HOUR);
        setUser(concat(R"({"life": 0, "life_time": )", ServerClock::getUnixTime(), "}"));
        servers->setLatency(500);
        ask();
        step(100);
        wait(HOUR);
        UserBoosters::addToBooster(17, 1);
        for (int reply = 0; reply < 2; ++reply) {
            step(1000);
            UserBoosters::addToBooster(17, 1); // writes all
            Connection::checkUserLife();
            EXPECT_EQ(player().life(), 2) << reply;
            EXPECT_NEAR(UserBoosters::getVIP()->timeLeftSec(), 47 * HOUR, 3) << reply;
            ask();
        }
        servers->setLatency(0);
    }
}

TEST_F(SocialCommands, TheDailyBonusIsGrantedOnceAlsoWhenItsReplyBreaksOff) {
    servers->fail(Service::GameServer, Fault::HalfReply, {.times = 1});
    for (int tap = 0; tap < 2; ++tap) {
        Connection::getDailyBonus().then(done(), failed());
        step(100);
        EXPECT_EQ(player().coins(), 60);
    }
    EXPECT_THAT(ends, ElementsAre("done", "done"));
}

TEST_F(SocialCommands, TheDailyBonusIsGrantedOnceAlsoWhenTheMachineHasSleptDuringTheLogin) {
    setUser(R"({"mirel_level": 1020})");
    Saves::save(json(R"({"daily_bonus_number": 3})")); // of an earlier one
    servers->setLatency(1000);
    enter(CurrentNetwork::FBMOBILE);
    step(500);
    wait(3600);
    step(2000);
    ASSERT_TRUE(connectionState().AuthSocReady);
    servers->failAll(Fault::ServerError);
    Connection::getDailyBonus();
    step(3000);
    servers->mendAll();
    logIn(CurrentNetwork::FBMOBILE);
    Connection::getDailyBonus();
    step(3000);
    EXPECT_EQ(player().coins(), 60);
}

TEST_F(SocialCommands, ARequestTellsTheServerAndLocksThoseWhoWereOffered) {
    Connection::Ids ids = {"2", "stranger"};
    for (int id = 100; ids.size() < 52; ++id) {
        ids.push_back(std::to_string(id));
        FriendsManager::instance().addFriend(kit::person(ids.back()));
    }
    const auto dialog = make<Object>();
    Connection::sendRequestsToFriends(ids, Connection::ROLL_BY_FRIEND, 0, done(), {}, {}, "", dialog);
    dialog->dispose();
    step(100);

    ASSERT_THAT(servers->names(Service::GameServer), ElementsAre("request_friends", "addLock"));
    EXPECT_THAT(servers->account("2")["mail"][0]["message"].toText(), testing::StartsWith("post_invite_"));
    std::vector<std::string> unlocked;
    for (const auto& one : Connection::getFriends(Connection::ROLL_BY_FRIEND))
        unlocked.push_back(one->network_id);
    EXPECT_THAT(unlocked, ElementsAre(ids[50], ids[51]));
}

TEST_F(SocialCommands, ARequestThatIsAnsweredAfterALogoutIsNotTheNextPlayers) {
    facebook->answerMs = 5000;
    Connection::sendRequestsToFriends({"2"}, Connection::FRIEND_REQUEST_SEND_LIFE, 1, done(),
                                      [this] { ends.emplace_back("failed"); });
    facebook->answerMs = 10;
    logIn(CurrentNetwork::NO);
    logIn(networkOf("fbm/88"));
    step(5000);
    EXPECT_THAT(ends, ElementsAre("failed"));
    EXPECT_THAT(servers->names(Service::GameServer), testing::IsEmpty());
}

TEST_F(SocialCommands, EachKindOfRequestHasItsWords) {
    const struct {
        int kind, value;
        const char* tag;  ///< for the friend's mail
        const char* text; ///< in the network's dialog
    } cases[] = {
        {Connection::FRIEND_REQUEST_UNLOCK, 0, "post_unlock", ""},
        {Connection::FRIEND_REQUEST_ASK, ShopListItems::LIFE, "post_simple_ask_life", ""},
        {Connection::FRIEND_REQUEST_ASK, 17, "post_get_booster", ""},
        {Connection::FRIEND_REQUEST_SEND, ShopListItems::SEEDS, "post_send_seeds", ""},
        {Connection::FRIEND_REQUEST_SEND, 17, "post_send_booster", ""},
        {Connection::FRIEND_REQUEST_SEND_GIFT, 0, "post_send_gift", ""},
        {Connection::FRIEND_REQUEST_SEND_LIFE, 1, "post_send_life", "{post_send_life}"},
        {Connection::FRIEND_REQUEST_COIN, 5, "", ""},
    };
    for (const auto& [kind, value, tag, text] : cases) {
        servers->forgetCalls();
        Connection::friendRequest("2", kind, value, done());
        step(100);
        EXPECT_EQ(facebook->requests.back(), text) << tag;
        const kit::Servers::Call request = servers->calls(Service::GameServer).at(0);
        EXPECT_EQ(request.fields["message"], tag);
        EXPECT_EQ(request.fields["value"], value);
    }
    EXPECT_EQ(ends.size(), std::size(cases));
}

TEST_F(SocialCommands, OnlyTheLatestBuildingOrderIsConfirmed) {
    gameServerSays(R"({"buy_status": "ok"})");
    Connection::buildItem({}, [this] { ends.emplace_back("first"); });
    Connection::buildItem({}, done());
    step(100);
    EXPECT_THAT(ends, ElementsAre("done"));
}

} // namespace
} // namespace game
