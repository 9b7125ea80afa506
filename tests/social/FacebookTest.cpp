#include "core/config/Config.h"
#include "core/events/EventManager.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsManager.h"
#include "state/LaunchVarsHelper.h"
#include "state/NetworkEvent.h"
#include "state/ServerSettings.h"
#include "state/SharedManager.h"

namespace {

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using Texts = std::vector<std::string>;

const Texts CHAIN = {"/me/apprequests", "/me", "/me/permissions", "/me/friends", "/me/invitable_friends"};
constexpr const char* REPLIES = R"([
    {"ok": {"object": {"data": [{"id": "r1", "from": {"id": "5"}}, {"id": "r2", "from": {"id": "10000000000000007"}}]}}},
    {"ok": {"object": {"id": "77", "first_name": "Eve", "last_name": "Ash", "picture": "eve.png", "locale": "fr_CA",
                       "gender": "female", "birthday": "05/17/1990"}}},
    {"ok": {"object": {"data": [{"permission": "user_friends", "status": "granted"},
                                {"permission": "email", "status": "declined"}]}}},
    {"ok": {"object": {"data": [{"id": "1", "name": "Ann van Dyk", "picture": {"data": {"url": "ann.png"}}}]}}},
    {"ok": {"object": {"data": [{"id": "AVk", "first_name": "Bob", "gender": "male"}]}}}])";

struct Facebook : kit::EngineTest {
    Facebook() {
        EventManager::add(NetworkEvent::API_ERROR, nullptr, [this] { heard.push_back("api_error"); });
    }

    static void script(const char* call, std::string_view answers) {
        services().script(Value::object().set(call, parseJson(answers)));
    }
    /// `other` takes the place of the answer to that step of the chain.
    void load(int step = -1, std::string_view other = {}) {
        Value answers = parseJson(REPLIES);
        if (step >= 0)
            answers.set(step, parseJson(other));
        services().script(Value::object({{"social.graph", answers}}));
        OxaSocApi::init(parseJson(R"({"network": "fbm", "id": "77", "request_ids": "r2"})"),
                        [this] { heard.push_back("loaded"); });
        eng::step(10'000);
    }
    void loadOnline() {
        http().route("http://ping", HttpReply());
        NetworkChecker::setPingURL("http://ping");
        load();
        heard.clear();
    }
    static std::vector<Value> calls(std::string_view name) {
        std::vector<Value> arguments;
        for (const ServiceCall& call : services().log())
            if (call.name == name)
                arguments.push_back(call.arguments);
        return arguments;
    }
    Callback<const std::string&> noting(std::string what) {
        return {[this, what](const std::string& text) { heard.push_back(what + " " + text); }, nullptr};
    }
    RequestCallbacks notingRequest() {
        const auto note = [this](const char* what, const NetworkIds& ids) {
            heard.push_back(concat(what, ids.size()));
        };
        return {{[note](const NetworkIds& ids, const std::string& id) { note(id.c_str(), ids); }, nullptr},
                {[note](const NetworkIds& ids, const std::string&) { note("failed ", ids); }, nullptr},
                {[note](const NetworkIds& ids) { note("cancelled ", ids); }, nullptr}};
    }

    FriendsManager& friends = FriendsManager::instance();
    Texts heard;
};

TEST_F(Facebook, LoadsThePlayerAndTheFriendsWithoutLoggingThem) {
    load();
    EXPECT_THAT(heard, ElementsAre("loaded"));
    Texts paths;
    for (const Value& call : calls("social.graph"))
        paths.push_back(call[0].toText());
    EXPECT_EQ(paths, CHAIN);

    const SocApiUser& me = *OxaSocApi::socApiUser();
    EXPECT_EQ(concat(me.nameSurname(), me.photo, me.sex, me.bdate), "Eve Asheve.png105/17/1990");
    EXPECT_EQ(OxaSocApi::language(), "fr");
    EXPECT_EQ(OxaSocApi::api()->referrer(), "10000000000000007");
    EXPECT_FALSE(OxaSocApi::api()->getPermission("email"));
    EXPECT_EQ(SharedManager::getSetting(SharedManager::KEY_COOKIES, "PERMISSION_DATA")["data"].size(), 2u);
    EXPECT_EQ(friends.appFriends().at(0)->nameSurname() + friends.appFriends().at(0)->photo200(), "Ann vanann.png");
    EXPECT_EQ(friends.notInAppFriends().at(0)->first_name, "Bob");
    EXPECT_THAT(Log::getLoggerData().log, testing::AllOf(HasSubstr("/me/friends"), Not(HasSubstr("Dyk"))));
}

TEST_F(Facebook, SignsWithTheKeyOfTheLaunchOrElseOfTheConfiguration) {
    load();
    const auto signature = [] {
        const Value command = parseJson(R"({"b": 2, "a": 1})");
        OxaSocApi::api()->sigIt(command);
        return command["sig"];
    };
    EXPECT_EQ(signature(), md5("a=1b=2"));
    game::Config::setSetting("auth_key", "123");
    EXPECT_EQ(signature(), md5("a=1b=2123"));
    LaunchVarsHelper::init(Value::object({{"auth_key", "456"}}));
    EXPECT_EQ(signature(), md5("a=1b=2456"));
}

TEST_F(Facebook, OnlySomeFailuresEndTheLoad) {
    constexpr const char *REFUSED = R"({"fail": "Unsupported"})", *SILENT = R"({"never": true})";
    const std::tuple<int, const char*, const char*, size_t /*friends*/> CASES[] = {
        {0, SILENT, "loaded", 2},
        {1, REFUSED, "api_error", 0},
        {1, SILENT, "api_error", 0},
        {2, REFUSED, "loaded", 0},
        {2, SILENT, "api_error", 0},
        {2, R"({"ok": {"object": {"data": [{"permission": "user_friends", "status": "expired"}]}}})", "loaded", 0},
        {3, REFUSED, "loaded", 1},
        // It comes while the next request waits, and is not taken for that one's.
        {3, R"({"after": 2501, "ok": {"object": {"data": [{"id": "8"}, {"id": "9"}]}}})", "loaded", 1},
        {4, SILENT, "api_error", 1},
    };
    for (const auto& [step, answer, outcome, count] : CASES) {
        SCOPED_TRACE(CHAIN[step] + answer);
        friends.reset();
        load(step, answer);
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre(outcome));
        EXPECT_EQ(friends.allFriends().size(), count);
    }
}

TEST_F(Facebook, ARequestGoesToFiftyAndEndsInOneOfThreeWays) {
    loadOnline();
    script("social.request", R"([{"ok": {"to": ["1", "2"], "request": "sent "}}, {"ok": {"request": "sent "}},
                                 {"fail": "Cancel"}, {"fail": "Broken"}])");
    for (int turn = 0; turn < 4; ++turn) {
        EXPECT_EQ(OxaSocApi::api()->sendRequest("Hello", NetworkIds(73, "1"), notingRequest()).size(), 50u);
        step(100);
    }
    EXPECT_THAT(heard, ElementsAre("sent 2", "sent 50", "cancelled 50", "failed 50"));
}

TEST_F(Facebook, ProfilesAreAskedForByIdAndAnInvitationPicksNobody) {
    loadOnline();
    script("social.graph", R"([{"ok": {"object": {"9": {"first_name": "Ann", "gender": "female"}, "8": {}}}}])");
    const SocApiNetwork::OnProfiles note(
        [this](const Profiles& profiles) {
            for (const auto& profile : profiles)
                heard.push_back(profile->network_id + profile->first_name + profile->sex);
            heard.emplace_back("end");
        },
        nullptr);
    OxaSocApi::api()->getProfiles({}, note);
    OxaSocApi::api()->getProfiles(NetworkIds(73, "1"), note);
    step(100);
    EXPECT_THAT(heard, ElementsAre("end", "9Ann1", "82", "end"));
    EXPECT_EQ(calls("social.graph").back()[2]["ids"].toText().size(), 2 * 50 - 1u);

    OxaSocApi::api()->showInviteWindow();
    EXPECT_EQ(calls("social.request").back()[2].size(), 0u);
}

TEST_F(Facebook, WithoutTheInternetNothingGoesOut) {
    load();
    const size_t before = services().log().size();
    OxaSocApi::api()->sendRequest("Hello", {"1"}, notingRequest());
    OxaSocApi::api()->showInviteWindow();
    OxaSocApi::api()->sendNoticeOnWall("", "", WallPostImageType::DAILY, noting("done"), noting("post"));
    OxaSocApi::fbAction({.action = FBAction::ASK_A_LIFE, .onError = noting("action")});
    EXPECT_THAT(heard, ElementsAre("loaded", "failed 1", "post ", "action "));
    EXPECT_EQ(services().log().size(), before);
}

TEST_F(Facebook, APostOnTheWallMayTakeFourSeconds) {
    loadOnline();
    serverSettings().POSTS_IMAGES_URL = "http://posts/";
    script("social.graph", R"([{"after": 3900, "ok": {"text": "{\"id\": \"p1\"}"}}, {"after": 4100, "ok": {}}])");
    for (int turn = 0; turn < 2; ++turn) {
        OxaSocApi::api()->sendNoticeOnWall("", "Look", WallPostImageType::ASK_LIFE, noting("done"), noting("error"));
        step(5000);
    }
    EXPECT_THAT(heard, ElementsAre("done p1", "error IO Error"));
    const Value post = calls("social.graph").back()[2];
    EXPECT_EQ(post["picture"], "http://posts/600/asked_life.png");
    EXPECT_FALSE(post.has("name"));
}

TEST_F(Facebook, AStoryNamesItsObjectByAnAddress) {
    loadOnline();
    serverSettings().FB_ACTION_URL = "http://og";
    game::Config::setSetting("facebook_namespace", "potions");
    script("social.graph", R"([{"ok": {"object": {"id": "s1"}}}, {"fail": "Cancel"}, {"fail": "{\"code\": 4}"}])");
    OpenGraphPost post{
        FBAction::COMPLETE_A_LEVEL, 2, {"A &id=3"}, {"12", "a b"}, true, noting("done"), noting("error")};
    for (int turn = 0; turn < 3; ++turn)
        OxaSocApi::fbAction(post);
    EXPECT_EQ(calls("social.graph").back(), parseJson(R"(["/me/potions:complete", "POST", {"level":
"http://og?action=complete&type=level&id=2&title_replaces0=A%20%26id%3D3&desc_replaces1=a%2520b&desc_replaces0=12&locale=",
        "fb:explicitly_shared": true}, "publish_actions"])"));

    script("social.share", R"([{"ok": {"postId": "s2"}}])");
    post.shareOpenGraph = true;
    OxaSocApi::fbAction(post);
    post.action = FBAction::LOSE_A_LEVEL;
    OxaSocApi::fbAction(post);
    step(100);
    EXPECT_THAT(heard, ElementsAre("done s1", "error Cancel", "error IO Error", "done s2"));
}

} // namespace
