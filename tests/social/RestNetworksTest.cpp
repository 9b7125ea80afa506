// Odnoklassniki and Moi Mir.
#include "core/config/Config.h"
#include "core/log/Log.h"
#include "engine/formats/Checksums.h"
#include "engine/formats/Json.h"
#include "engine/net/Http.h"
#include "engine/services/Services.h"
#include "kit/EngineTest.h"
#include "social/networks/rest/MMConnect.h"
#include "social/networks/rest/MMMNetwork.h"
#include "social/networks/rest/OKConnect.h"
#include "social/networks/rest/OKMNetwork.h"
#include "state/ServerSettings.h"
#include "ui/WebBrowser.h"

#include <map>

namespace {

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

constexpr const char* OK_SIGNED_IN = "http://ours/ok?access_token=T0KEN&refresh_token=r&uid=7&auth_key=K%33Y";
constexpr const char* MM_SIGNED_IN = "http://mm/oauth/success.html#access_token=T0KEN&x_mailru_vid=7";

struct RestNetworks : kit::EngineTest {
    RestNetworks() {
        const Value settings = parseJson(R"({"ok_app_id": "1", "ok_public_key": "PUB", "ok_sign_in_url": "http://ok",
            "ok_api_url": "http://api", "mm_app_id": "2", "mm_private_key": "PRIVATE", "mm_sign_in_url": "http://mm",
            "mm_api_url": "http://api", "mm_share_url": "http://share", "mm_apps_url": "http://apps"})");
        for (const auto& [key, value] : settings.entries())
            game::Config::setSetting(key, value);
        serverSettings().OK_CONNECT_URL = "http://ours/ok";
        serverSettings().MM_CONNECT_URL = "http://ours/mm";
        http().route("http://ours/mm?access_token=T0KEN", json(R"({"auth_key": "K3Y"})"));
        http().route("http://api", [this](const HttpCall& call) { return replies[call.field("method")]; });
    }

    static HttpReply json(std::string_view text) { return {.afterMs = 100, .body = toBytes(text)}; }
    /// The next page that is opened leads there; none cannot be loaded.
    static void leadTo(const char* location) {
        const Value answer = location ? Value::object({{"ok", Value::object({{"address", location}})}})
                                      : Value::object({{"fail", "No page"}});
        services().script(Value::object({{"web.open", Value::list({answer})}}));
    }
    static std::string openedPage() {
        const auto& log = services().log();
        return std::find_if(log.rbegin(), log.rend(), [](const auto& call) { return call.name == "web.open"; })
            ->arguments[0]
            .toText();
    }
    template <class Connector>
    std::vector<std::string> signIn(const char* location) {
        std::vector<std::string> results;
        leadTo(location);
        Connector::connect(
            {[&](const std::optional<std::string>& key) { results.push_back(key.value_or("no")); }, nullptr});
        step(20'000);
        EXPECT_FALSE(WebBrowser::isVisible());
        return results;
    }
    /// "name sex", or "none" for an empty list.
    SocApiNetwork::OnProfiles noting() {
        return {[this](const Profiles& profiles) {
                    for (const auto& profile : profiles)
                        heard.push_back(profile->first_name + " " + profile->sex);
                    if (profiles.empty())
                        heard.push_back("none");
                },
                nullptr};
    }
    RequestCallbacks notingRequest() {
        return {{[this](const NetworkIds& ids, const std::string&) { heard.push_back(concat("sent ", ids.size())); },
                 nullptr},
                {[this](const NetworkIds&, const std::string&) { heard.push_back("failed"); }, nullptr}};
    }
    static const HttpCall& lastCall() { return http().log().back(); }

    const Ref<OKMNetwork> ok = make<OKMNetwork>(Value());
    const Ref<MMMNetwork> mm = make<MMMNetwork>(Value());
    std::map<std::string, HttpReply> replies;
    std::vector<std::string> heard;
};

TEST_F(RestNetworks, OdnoklassnikiSignsItsCallsWithTheKeyOfTheSignIn) {
    EXPECT_THAT(signIn<OKConnect>(OK_SIGNED_IN), ElementsAre("7"));
    EXPECT_EQ(openedPage(), "http://ok/oauth/authorize?client_id=1&scope=VALUABLE ACCESS&response_type=code&layout=m"
                            "&v=4.0&redirect_uri=http://ours/ok");
    replies["users.getInfo"] = json(R"([{"first_name": "Eve", "gender": "female"}, {"first_name": "Sam"}])");
    ok->getAppUserInfo(noting());
    step(200);
    EXPECT_THAT(heard, ElementsAre("Eve 1", "Sam 2"));
    EXPECT_EQ(lastCall().field("access_token"), "T0KEN");
    EXPECT_EQ(lastCall().field("sig"), md5("application_key=PUBfields=first_name,last_name,name,pic_1,gender,birthday"
                                           "format=JSONmethod=users.getInfouids=7K3Y"));
}

TEST_F(RestNetworks, MoiMirSignsWithThePlayersIdAndItsOwnKey) {
    EXPECT_THAT(signIn<MMConnect>(MM_SIGNED_IN), ElementsAre("K3Y"));
    replies["users.getInfo"] = json(R"([{"first_name": "Sam", "sex": "0"}, {"first_name": "Eve"}])");
    mm->getAppUserInfo(noting());
    step(200);
    EXPECT_THAT(heard, ElementsAre("Sam 2", "Eve 1"));
    EXPECT_EQ(lastCall().field("sig"), md5("7app_id=2method=users.getInfosession_key=T0KENuids=7PRIVATE"));
}

TEST_F(RestNetworks, ASignInThatFailsGivesTheGameBack) {
    for (const char* location : {"http://ok/?error=denied", static_cast<const char*>(nullptr)})
        EXPECT_THAT(signIn<OKConnect>(location), ElementsAre("no"));
    for (const char* location : {"http://mm/oauth/success.html#error=denied", "http://mm/oauth/success.html",
                                 "http://mm/oauth/success.html#access_token=unknown&%"})
        EXPECT_THAT(signIn<MMConnect>(location), ElementsAre("no")) << location;

    const size_t calls = services().log().size();
    game::Config::setSetting("ok_sign_in_url", "");
    serverSettings().MM_CONNECT_URL.clear();
    EXPECT_THAT(signIn<OKConnect>(OK_SIGNED_IN), ElementsAre("no"));
    EXPECT_THAT(signIn<MMConnect>(MM_SIGNED_IN), ElementsAre("no"));
    EXPECT_EQ(services().log().size(), calls);
}

TEST_F(RestNetworks, CallsGoOneAtATimeAndEachIsAnsweredOnce) {
    signIn<OKConnect>(OK_SIGNED_IN);
    http().clearLog();
    replies["friends.getAppUsers"] = {.never = true};
    replies["friends.get"] = json(writeJson(Value::listOf(std::vector<int>(120, 1))));
    replies["users.getInfo"] = json("<html>");
    ok->getAppFriends(noting());
    ok->getAllFriends(noting());
    step(14'900);
    EXPECT_EQ(http().log().size(), 1u);
    step(60'000);
    EXPECT_THAT(heard, ElementsAre("none", "none"));
    ASSERT_EQ(http().log().size(), 3u);
    EXPECT_EQ(std::ranges::count(lastCall().field("uids"), '1'), 50);
    EXPECT_THAT(Log::getLoggerData().log, testing::AllOf(Not(HasSubstr("T0KEN")), Not(HasSubstr("K3Y"))));
}

TEST_F(RestNetworks, AMessageReachesOnlyTheFirstFriend) {
    signIn<MMConnect>(MM_SIGNED_IN);
    for (const HttpReply& reply :
         {json(R"({"id": "m1"})"), json(R"({"error": {"error_code": 102}})"), {.status = 500}}) {
        replies["messages.post"] = reply;
        EXPECT_EQ(mm->sendRequest("Hello", {"1", "2"}, notingRequest()).size(), 2u);
        step(200);
    }
    EXPECT_EQ(lastCall().field("message") + lastCall().field("uid"), "Hello http://apps/apps/71");
    replies["messages.send"] = json("true");
    ok->sendRequest("Hello", {"1", "2"}, notingRequest());
    step(200);
    EXPECT_THAT(heard, ElementsAre("sent 1", "failed", "failed", "sent 1"));
}

TEST_F(RestNetworks, PostsAreALinkOnOneAndAPageOnTheOther) {
    const SocApiNetwork::OnText onDone([this](const std::string&) { heard.push_back("posted"); }, nullptr);
    serverSettings().STORE_LINK = "store";
    replies["share.addLink"] = json("{}");
    ok->sendNoticeOnWall("", "Look", WallPostImageType::ASK_LIFE, onDone);
    step(200);
    EXPECT_EQ(lastCall().field("comment"), "Look store");

    for (const char* location : {static_cast<const char*>(nullptr), "https://share/share?success=1"}) {
        leadTo(location);
        mm->sendNoticeOnWall("", "Look", WallPostImageType::ASK_LIFE, onDone);
        step(200);
        EXPECT_FALSE(WebBrowser::isVisible());
    }
    EXPECT_THAT(openedPage(), testing::EndsWith("&description=Look&imageurl=600/asked_life.jpg"));
    EXPECT_THAT(heard, ElementsAre("posted", "posted"));
}

} // namespace
