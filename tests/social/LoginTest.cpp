#include "core/config/Config.h"
#include "core/log/Log.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "kit/EngineTest.h"
#include "kit/FakeNetwork.h"
#include "kit/Outside.h"
#include "social/Achievement.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"
#include "state/MobileDevicePropertiesUtil.h"

#include <set>

namespace {

using namespace game;
using kit::FakeNetwork;
using kit::person;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct Login : kit::EngineTest {
    Login() {
        OxaSocApi::dispatcher().on(NetworkEvent::INIT_OK, nullptr, [this] { heard.push_back("init_ok"); });
    }
    void init(std::string_view params) {
        OxaSocApi::init(parseJson(params), [this] { heard.push_back("callback"); });
    }
    static std::vector<std::string> idsOf(const FriendsManager::List& friends) {
        std::vector<std::string> ids;
        for (const auto& user : friends)
            ids.push_back(user->network_id);
        return ids;
    }

    FriendsManager& friends = FriendsManager::instance();
    std::vector<std::string> heard;
};

TEST_F(Login, ALocalNetworkIsReadyBeforeInitReturns) {
    const struct {
        const char* params;
        std::string id, name, language;
    } cases[] = {
        {R"({"viewer_id": "not used"})", MobileDevicePropertiesUtil::getNID(), "Player Player", "en"},
        {R"({"network": "adv", "viewer_id": "ad-1"})", "ad-1", "Player Player", "en"},
        {R"({"network": "gpg", "viewer_id": "g1", "firstName": "Eve", "lastName": "Ash"})", "g1", "Eve Ash", "de"},
        {R"({})", "", "Player ", "de"},
    };
    kit::scriptServices(R"({"facts": {"language": "de"}})");
    for (const auto& given : cases) {
        SCOPED_TRACE(given.params);
        heard.clear();
        init(given.params);
        EXPECT_THAT(heard, ElementsAre("init_ok", "callback"));
        EXPECT_EQ(OxaSocApi::network_user_id(), given.id);
        EXPECT_EQ(OxaSocApi::socApiUser()->network_id, given.id);
        EXPECT_EQ(OxaSocApi::socApiUser()->nameSurname(), given.name);
        EXPECT_EQ(OxaSocApi::language(), given.language);
    }
}

TEST_F(Login, ALaunchParameterCannotStrandTheStart) {
    for (const char* params : {R"({"network": "vkm"})", R"({"network": "../x"})", R"({"network": ""})"}) {
        heard.clear();
        init(params);
        EXPECT_EQ(OxaSocApi::network(), "no");
        EXPECT_THAT(heard, ElementsAre("init_ok", "callback"));
    }
    OxaSocApi::setNetwork("vkm");
    EXPECT_THROW(init("{}"), Error);
    EXPECT_NE(OxaSocApi::api(), nullptr);
}

TEST_F(Login, EachLocalNetworkAnswersARequestInItsOwnWay) {
    for (const auto& [network, expected] :
         std::map<std::string, std::string>{{"no", "ok 2, to 2"}, {"adv", ", to 2"}, {"gpg", "Unsupported, to 0"}}) {
        OxaSocApi::init(Value::object({{"network", network}}));
        std::string outcome;
        const auto sent = OxaSocApi::api()->sendRequest(
            "hello", {"1", "2"},
            {.onOk = {[&](auto& ids, auto&) { outcome = concat("ok ", ids.size()); }, nullptr},
             .onFail = {[&](auto&, auto& reason) { outcome = reason; }, nullptr}});
        EXPECT_EQ(concat(outcome, ", to ", sent.size()), expected);
    }
}

TEST_F(Login, FacebookBringsTheProfileAndThenTheFriends) {
    const auto facebook = FakeNetwork::install("77", {person("1"), person("2")}, {person("2"), person("3")});
    init(R"({"network": "fbm"})");
    EXPECT_THAT(heard, IsEmpty());
    step(100);
    EXPECT_THAT(heard, ElementsAre("init_ok", "callback"));
    EXPECT_EQ(OxaSocApi::socApiUser(), facebook->me.get());
    EXPECT_THAT(idsOf(friends.appFriends()), ElementsAre("1", "2"));
    EXPECT_THAT(idsOf(friends.notInAppFriends()), ElementsAre("3"));
}

TEST_F(Login, WithoutThePermissionNoFriendsAreAskedFor) {
    FakeNetwork::logIn("77", {person("1")})->showsFriends = false;
    step(100);
    EXPECT_THAT(heard, ElementsAre("init_ok"));
    EXPECT_THAT(friends.allFriends(), IsEmpty());
}

TEST_F(Login, ALoadThatWasGivenUpAtAnyStepWritesNothingMore) {
    for (const double givenUpAt : {5, 15, 25, 35}) {
        SCOPED_TRACE(givenUpAt);
        FakeNetwork::install("77", {person("1")}, {person("2")});
        init(R"({"network": "fbm"})");
        step(givenUpAt);
        OxaSocApi::disableApi();
        friends.reset();
        const Ref<SocApiUser> profile = OxaSocApi::socApiUser();
        step(100);
        EXPECT_THAT(heard, IsEmpty());
        EXPECT_THAT(friends.allFriends(), IsEmpty());
        EXPECT_EQ(OxaSocApi::socApiUser(), profile.get());
        EXPECT_EQ(OxaSocApi::launchvars(), Value::object());
    }
}

TEST_F(Login, ALateAnswerOfTheNetworkBeforeDoesNotReplaceThePlayer) {
    FakeNetwork::logIn("77", {person("1")});
    step(15);
    init(R"({"network": "adv", "viewer_id": "ad-1"})");
    step(100);
    EXPECT_EQ(OxaSocApi::socApiUser()->network_id, "ad-1");
    EXPECT_THAT(heard, ElementsAre("init_ok", "callback"));
}

TEST_F(Login, FriendsOutlastAReconnectButNotAnotherUser) {
    FakeNetwork::logIn("77", {person("1")}, {person("2")});
    step(100);
    friends.getFriendById("1")->vip = true;

    FakeNetwork::logIn("77", {person("1"), person("2")});
    step(100);
    EXPECT_TRUE(friends.getFriendById("1")->vip);
    EXPECT_THAT(idsOf(friends.appFriends()), ElementsAre("1", "2"));
    EXPECT_THAT(friends.notInAppFriends(), IsEmpty());

    FriendsLock::instance().addToLock("1", 6);
    FakeNetwork::logIn("88", {person("9")});
    step(100);
    EXPECT_THAT(idsOf(friends.allFriends()), ElementsAre("9"));
    EXPECT_TRUE(FriendsLock::instance().isLocked("1", 6)) << "locks do not belong to a login";
}

TEST_F(Login, StoriesGoOnlyToFacebook) {
    int answers = 0;
    const Callback<const std::string&> count([&](auto&) { ++answers; }, nullptr);
    const OpenGraphPost post{.action = FBAction::ASK_A_LIFE, .onDone = count, .onError = count};
    init("{}");
    OxaSocApi::fbAction(post);
    step(100);
    EXPECT_EQ(answers, 0);

    const auto facebook = FakeNetwork::logIn("77");
    OxaSocApi::fbAction(post);
    step(100);
    EXPECT_EQ(answers, 1);
    EXPECT_THAT(facebook->posts, ElementsAre("ask_a_life"));
}

TEST_F(Login, TheStatisticsKnowThePlayerByAChecksum) {
    EXPECT_EQ(OxaSocApi::KT_network_user_id("123456789"), "3421780262");
    identifiers().idfa = "123456789";
    EXPECT_EQ(OxaSocApi::KT_network_user_id(), "3421780262");
    init(R"({"network": "adv", "viewer_id": "a", "referrer": "ad_7_x"})");
    EXPECT_EQ(OxaSocApi::KT_network_user_id(), "3904355907");
    EXPECT_EQ(OxaSocApi::advId(), "7_x");
}

TEST_F(Login, ASignatureCoversWholePairsInTheOrderOfTheirUnits) {
    // "a1=" goes before "a=", and a surrogate pair before U+FF21, which UTF-8 would put first.
    const Value fields =
        parseJson(R"({"b": [1, 0.5, "x"], "a": true, "a1": null, "pack": {"k": 1}, "\uff21": 1, "\ud83d\ude00": 2})");
    EXPECT_EQ(RequestSignature::of(fields, "123"),
              md5("a1=nulla=trueb=1,0.5,xpack=[object Object]\U0001F600=2\uFF21=1123"));
}

TEST_F(Login, EveryAchievementHasAnIdentifierOfItsOwn) {
    Value registered = Value::list();
    for (int number = 1; number <= 56; ++number)
        registered.push(concat("#", number));
    game::Config::setSetting("achievements", registered);

    std::set<std::string> ids;
    for (int index = -1; index <= 40; ++index)
        for (const auto& [isMine, isMirel] : {std::pair{false, false}, {false, true}, {true, false}, {true, true}})
            if (const auto id = Achievement::getExternalAchievementID(index, isMine, isMirel))
                ids.insert(*id);
    EXPECT_EQ(ids.size(), 56u);
    EXPECT_EQ(Achievement::getExternalAchievementID(3, true, true), "#4");
    EXPECT_EQ(Achievement::getExternalAchievementID(15), "#45");
    EXPECT_EQ(Achievement::getExternalAchievementID(16), "#46");
    EXPECT_EQ(Achievement::getExternalAchievementID(10, false, true), "#56");

    OxaSocApi::unlockAchievement(17, false);
    EXPECT_THAT(Log::getLoggerData().log, HasSubstr("Error No Achievement Data Found 17"));
}

} // namespace
