#include "core/events/EventManager.h"
#include "core/util/Printable.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "kit/EngineTest.h"
#include "kit/FakeNetwork.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsAllList.h"
#include "social/friends/FriendsAppList.h"
#include "social/friends/FriendsHelper.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/UserIdSelector.h"
#include "state/Dispatchers.h"
#include "state/ServerClock.h"
#include "ui/controls/GuiEvent.h"

namespace {

using namespace game;
using kit::person;
using testing::ElementsAre;
using testing::IsEmpty;

struct Friends : kit::EngineTest {
    static std::string idsOf(const FriendsManager::List& users) {
        std::string ids;
        for (const auto& user : users)
            ids += user->network_id;
        return ids;
    }

    FriendsManager& friends = FriendsManager::instance();
    int events = 0;
};

TEST_F(Friends, OnFacebookOnlyATrueNumberIsALockKey) {
    EXPECT_EQ(person("token")->hash(), "token");
    CurrentNetwork::setNetwork("fbm");
    for (const char* id : {"42", "0", "9007199254740992", "10000000000000000"})
        EXPECT_EQ(person(id)->hash(), id);
    for (const char* id : {"token", "042", "", "9007199254740993", "1e3", "0x10"})
        EXPECT_EQ(person(id)->hash(), md5("Ann_")) << id;
}

TEST_F(Friends, TheYearOfBirthIsReadFromTwoForms) {
    const auto user = person("1");
    for (const auto& [date, age] : std::map<std::string, int>{
             {"1990-05-17", 30}, {"17.05.1990", 30}, {"17-05-1990", 30}, {"05/17/1990", 0}, {"17.05", 0}, {"", 0}}) {
        setWallClock(1'590'000'000'000); // May 2020
        user->bdate = date;
        EXPECT_EQ(user->getAge(), age) << date;
    }
}

TEST_F(Friends, TheServersDataReachesOnlyThoseWhoPlay) {
    EventManager::add(FriendsHelper::LEVELS_CHANGED, nullptr, [&] { ++events; });
    friends.addAppFriend(person("1"));
    friends.addAppFriend(person("2"));
    friends.addFriend(person("3"));

    FriendsHelper::setLevelDataForAppFriendsBy(Value::list());
    EXPECT_EQ(events, 0);
    FriendsHelper::setLevelDataForAppFriendsBy(parseJson(R"([{"user_id": "3", "level": 1000}, 5,
        {"user_id": 1, "level": "1000", "mirel_level": 1001}, {"user_id": "2", "level": 1001, "mirel_level": 1000}])"));
    FriendsHelper::setVipForAppFriendsBy(parseJson(R"([{"user_id": "3"}, {"user_id": "2"}])"));
    EXPECT_EQ(events, 1);
    EXPECT_EQ(idsOf(friends.getFriendsAtLevel(1000)), "1");
    EXPECT_EQ(idsOf(friends.getFriendsAtLevel(1001)), "1");
    EXPECT_TRUE(friends.getFriendById("2")->vip);
    EXPECT_FALSE(friends.getFriendById("3")->vip);
}

TEST_F(Friends, AnEmptyTopIsNotAnAbsentOne) {
    friends.setTopScoresByLevel(5, Value::list());
    ASSERT_NE(friends.getTopScoresByLevel(5), nullptr);
    EXPECT_THAT(*friends.getTopScoresByLevel(5), IsEmpty());
    friends.setTopScoresByLevel(5, false);
    EXPECT_EQ(friends.getTopScoresByLevel(5), nullptr);
}

TEST_F(Friends, ScoresRankByPointsAndThenByName) {
    const auto ranking = [&] {
        std::vector<std::string> rows;
        for (const FriendData& row : friends.getSortedTopScoresForLevel(1005))
            rows.push_back(concat(row.num, " ", row.firstName, row.me ? "* " : " ", row.currentLevelScore));
        return rows;
    };
    player().setSocApiUser(person("77", "Me"));
    for (const auto& user : {person("1", "ann"), person("2", "Bob"), person("3", "Cid"), person("4", "Dot")})
        friends.addAppFriend(user);
    friends.setTopScoresByLevel(1005, parseJson(R"([{"user_id": "1", "score": 7}, {"user_id": "2", "score": 7},
        {"user_id": "3", "score": 0}, {"user_id": "4", "score": 9e9}, {"user_id": "77", "score": 50}])"));
    EXPECT_THAT(ranking(), ElementsAre("1 Dot 2147483647", "2 Bob 7000", "3 ann 7000"));

    UserLevels::setLevels(parseJson(R"([{"level_id": 1005, "score": 8, "stars": 1}])"));
    EXPECT_THAT(ranking(), ElementsAre("1 Dot 2147483647", "2 Me* 8000", "3 Bob 7000", "4 ann 7000"));
}

TEST_F(Friends, ALockHoldsForItsKindAndIsAnnouncedOnce) {
    displayDispatcher().on(GuiEvent::UI_UPDATE_FRIENDS, nullptr, [&] { ++events; });
    FriendsLock& locks = FriendsLock::instance();
    EXPECT_TRUE(locks.addToLock("42", 1003));
    EXPECT_FALSE(locks.addToLock("42", 1003));
    EXPECT_TRUE(locks.isLocked("42"));
    EXPECT_FALSE(locks.isLocked("42", 6));

    const Value sent = parseJson(R"([{"friend_id": 42, "request_id": "6"}, {"friend_id": "43", "request_id": 6}])");
    locks.setList(sent);
    locks.setList(sent);
    EXPECT_EQ(locks.countOfLockedById(6), 2);
    EXPECT_EQ(idsOf(FriendsHelper::getNotLocked({person("42"), person("7")}, 6)), "7");
    locks.clearLockListByRequestId(6);
    EXPECT_FALSE(locks.isLocked("43"));
    EXPECT_TRUE(locks.isLocked("42", 1003));
    EXPECT_EQ(events, 1);
}

TEST_F(Friends, ALockEndsWhenTheServerSaysOrAfterADay) {
    constexpr int DAY = 86'400;
    const std::int64_t now = ServerClock::getUnixTime();
    const auto lockedAfter = [&](int seconds) {
        setWallClock((now + seconds) * 1000.0);
        std::string ids;
        for (const char* id : {"1", "2", "3", "4"})
            if (FriendsLock::instance().isLocked(id))
                ids += id;
        return ids;
    };
    for (const char* id : {"1", "2"})
        FriendsLock::instance().addToLock(id, 6);
    FriendsLock::instance().setList(parseJson(concat(R"([{"friend_id": "2", "request_id": 6, "until": ")", now + 60,
                                                     R"("}, {"friend_id": "3", "request_id": 6, "until": )", now - 1,
                                                     R"(}, {"friend_id": "4", "request_id": 6, "until": ""}])")));
    EXPECT_EQ(lockedAfter(59), "124");
    EXPECT_EQ(lockedAfter(60), "14");
    EXPECT_EQ(lockedAfter(-60), "14") << "a clock that is put right by a minute forgets nobody";
    EXPECT_EQ(lockedAfter(-400 * DAY), "") << "it was ahead until now";
    EXPECT_EQ(lockedAfter(DAY - 1), "14");
    EXPECT_EQ(lockedAfter(DAY), "");
    EXPECT_TRUE(FriendsLock::instance().addToLock("1", 6));
}

TEST_F(Friends, TicksKeepTheirOrderAndABatchIsSilent) {
    UserIdSelector& ticks = UserIdSelector::instance();
    ticks.on(UserIdSelector::CHANGE, nullptr, [&] { ++events; });
    EXPECT_TRUE(ticks.select("b"));
    for (const char* id : {"a", "b", "c"})
        ticks.selectOnly(id);
    EXPECT_EQ(events, 1);
    EXPECT_FALSE(ticks.select(ticks.getSelected().front()));
    EXPECT_THAT(ticks.getSelected(), ElementsAre("a", "c"));
    EXPECT_EQ(events, 2);
}

TEST_F(Friends, RequestsAndPleasForLivesGoToDifferentFriendsFirst) {
    EXPECT_THAT(FriendsAllList::getNotAppFriends(), IsEmpty());
    EXPECT_EQ(FriendsAppList::getUserDataFromLevel(5), nullptr);

    const struct {
        const char* id;
        bool plays, online;
        int away, paying;
    } people[] = {{"g", true, false, 7, 0}, {"f", true, true, -1, 0},  {"e", false, false, -1, 0},
                  {"d", true, false, 4, 1}, {"c", false, true, -1, 0}, {"b", true, true, 5, 0},
                  {"a", true, true, 3, 1}};
    FriendsAppList::Ids playing;
    for (const auto& given : people) {
        const auto user = person(given.id);
        user->online = given.online;
        user->last_days_visit = given.away;
        user->paying = given.paying;
        FriendsAllList::addFriendProfiles({user, person(given.id), nullptr});
        if (given.plays)
            playing.push_back(given.id);
    }
    FriendsAppList::setAppFriends(playing);

    EXPECT_EQ(idsOf(FriendsAllList::getSmartListForRequests()), "abcdgef");
    EXPECT_EQ(idsOf(FriendsAllList::getListForAskLifeWindow()), "afcdebg");
    FriendsAllList::moveToBottom_viralList(FriendsAllList::getFriendById("a"));
    FriendsLock::instance().addToLock("c", 1003);
    EXPECT_EQ(idsOf(FriendsAllList::getNotLockedFriendsForRequests(1003)), "bdgefa");
    EXPECT_EQ(idsOf(FriendsAllList::getCanInviteList()), "e");
}

TEST_F(Friends, TheStaticListsTakeTheServersDataOfThoseWhoPlay) {
    LocationList::initList(parseJson(R"({"data": {"max_level": 15}, "locations": [{"id": 1, "from": 1, "to": 15}]})"));
    player().setSocApiUser(person("77", "Me"));
    player().network_id = "77";
    FriendsAllList::setAllFriends({person("1"), person("2"), person("3")});
    FriendsAppList::setAppFriends({"1", "lost", "2"});

    FriendsAppList::initFriendsLevel(parseJson(R"([{"user_id": "1", "level": 4}, {"user_id": 2, "level": "9",
        "last_days_visit": 3, "paying": 1}, {"user_id": "3", "level": 12}, {"user_id": "lost", "level": 15}])"));
    FriendsAppList::initJammedFriends(parseJson(R"([{"user_id": "1"}, {"user_id": "2"}, {"user_id": "3"}])"));
    FriendsAppList::reset();
    EXPECT_EQ(FriendsAppList::toStr(), "2,1");
    EXPECT_EQ(FriendsAllList::getFriendById("3")->level, -1);
    EXPECT_THAT(FriendsAllList::getJammedFriends(), IsEmpty());
    FriendsLock::instance().addToLock("1", FriendRequest::FRIEND_HELP_JAMMED);
    EXPECT_EQ(idsOf(FriendsAllList::getJammedFriends(FriendRequest::FRIEND_HELP_JAMMED)), "2");

    for (const char* collected : {"1", "2"})
        FriendsAppList::initCollectedFriends({collected});
    EXPECT_TRUE(FriendsAllList::getFriendById("2")->collected);
    EXPECT_FALSE(FriendsAllList::getFriendById("1")->collected);

    FriendsAppList::updateTopScoresForLevel(5, 100);
    EXPECT_EQ(FriendsAppList::getUserDataFromLevel(5), nullptr) << "nobody knows the holders yet";
    FriendsAppList::setTopScoresForAllLevel(parseJson(R"({"5": "3", "6": 77, "16": "1"})"));
    FriendsAppList::updateTopScoresForLevel(15, 100);
    std::string holders;
    for (const int level : {5, 6, 7, 15, 16})
        if (const SocApiUser* holder = FriendsAppList::getUserDataFromLevel(level))
            holders += concat(level, ":", holder->network_id, " ");
    EXPECT_EQ(holders, "5:3 6:77 15:77 ");

    EXPECT_FALSE(FriendsAppList::getRandomLostId());
    FriendsAppList::setThreeDaysLost(parseJson(R"([{"user_id": 8}])"));
    EXPECT_EQ(FriendsAppList::getRandomLostId(), "8");
    EXPECT_EQ(FriendsAppList::getThreeDaysLostCount(), 1);
}

} // namespace
