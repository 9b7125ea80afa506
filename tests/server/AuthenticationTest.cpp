#include "core/config/IpManager.h"
#include "server/ClientTest.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ServerSettings.h"
#include "ui/dialogs/requests/NoticeDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Settings = kit::EngineTest;

TEST_F(Settings, TakeWhatIsThereAndLeaveTheRest) {
    const auto with = [this](const char* keys) {
        restart();
        ServerSettings::setConfig(json(concat(R"({"soc": {"fb": "F"},)", keys, "}")));
        return serverSettings();
    };
    ServerSettings settings =
        with(R"("URL_PREFIX": "https:", "STATIC_SERVER": "s", "LANG_FOLDER": "l/", "update": "u/4",
        "ingame_url": {"intl": {"android": "B"}}, "offer_url": {"intl": {}}, "enable_banner": false, "banner_data": {})");
    EXPECT_EQ(IpManager::langURL(), "https://s/l/");
    EXPECT_EQ(settings.updateServerURL, "http://u/4");
    EXPECT_EQ(settings.CROSS_PROMO_BANNER_URL, "B");
    EXPECT_EQ(settings.CROSS_PROMO_OFFER_URL + settings.STORE_LINK, "");
    EXPECT_TRUE(settings.BANNER_DATA.isUndefined());

    settings = with(
        R"("update": "https://u", "internet": "P", "store_link": {}, "banner_data": {"android": {"enable_banner": true}})");
    EXPECT_EQ(settings.updateServerURL, "https://u");
    EXPECT_EQ(settings.PING_HOST, "P");
    EXPECT_THAT(settings.STORE_LINK, testing::StartsWith("market://details?id="));
    EXPECT_TRUE(settings.BANNER_ENABLED && settings.BANNER_DATA.isObject());

    EXPECT_THROW(ServerSettings::setConfig(json("{}")), Error);
}

using Authentication = ClientTest;

TEST_F(Authentication, ALocalNetworkAsksTheBackendThreeTimes) {
    servers->settings().now = [] { return static_cast<int64_t>(wallMs() / 1000) + 5000; };
    enter(CurrentNetwork::NO);
    step(100);
    EXPECT_THAT(heard, ElementsAre("auth_ok"));
    EXPECT_EQ(ServerClock::getUnixTime() - ServerClock::getLocalUnixTime(), 5000);
    EXPECT_NE(player().country, "");

    std::vector<std::string> asked;
    for (const auto& call : servers->calls(Service::SaveBackend))
        if (call.fields.has("device_name"))
            asked.push_back(call.name + (call.fields.has("save") ? " with the save" : ""));
    EXPECT_THAT(asked, ElementsAre("get_timestamp", "update with the save", "get_country with the save"));
}

TEST_F(Authentication, NobodyWaitsForABackendWithoutAnAddress) {
    serverSettings().MOBILE_BACKEND = "";
    enter(CurrentNetwork::NO);
    step(50);
    EXPECT_THAT(heard, ElementsAre("auth_ok"));
}

TEST_F(Authentication, ADeviceThatLostItsStorageGetsItsProgressBack) {
    for (const char* network : {CurrentNetwork::ADV, CurrentNetwork::FBMOBILE}) {
        SCOPED_TRACE(network);
        for (const bool isSecondDevice : {false, true}) {
            facebook = nullptr;
            restart({.backend = Backend::Null, .storageDir = concat(folder(), "/", network, isSecondDevice)});
            launch();
            identifiers().idfa = "A";
            logIn(network);
            if (isSecondDevice)
                break;
            Connection::addBooster(18, 2, true);
            Connection::sendAddCoins(70);
            end(1001, true);
            step(100);
        }
        EXPECT_EQ(player().mirel_level(), 1002);
        EXPECT_EQ(player().coins(), 120);
        EXPECT_EQ(UserLevels::getLevelStars(1001), 2);
        EXPECT_EQ(savedBoosters(18), 2);
    }
}

TEST_F(Authentication, ALocalChainEndsSilentlyAfterALoginToFacebook) {
    servers->setLatency(100);
    for (const double switchAfter : {50, 150, 250}) {
        enter(CurrentNetwork::NO);
        step(switchAfter);
        OxaSocApi::setNetwork(CurrentNetwork::FBMOBILE);
        step(1000);
        EXPECT_THAT(heard, IsEmpty()) << switchAfter;
    }
}

TEST_F(Authentication, AFailedLoginToFacebookTakesThePathOfWhoBeganIt) {
    connectionState().goOffline = [this] { heard.emplace_back("goOffline"); };
    Connection::saveMapTutor();
    servers->fail(Service::GameServer, Fault::Silence);
    enter(CurrentNetwork::FBMOBILE);
    step(6900);
    EXPECT_THAT(heard, IsEmpty());
    step(200);
    EXPECT_THAT(heard, ElementsAre("check_network_error"));
    EXPECT_TRUE(UserCraftItems::isUserHave(UserCraftItems::HOUSE_ID));

    connectionState().isUserConnection = true;
    enter(CurrentNetwork::FBMOBILE);
    Connection::cancelCurrentRequests();
    EXPECT_THAT(heard, IsEmpty()) << "the change that cancels has not failed";

    for (const char* reply : {R"({"status": "error"})", "no reply"}) {
        gameServerSays(reply);
        enter(CurrentNetwork::FBMOBILE);
        step(100);
        EXPECT_THAT(heard, ElementsAre("goOffline")) << reply;
        EXPECT_FALSE(connectionState().AuthSocReady);
    }
}

using SaveBackend = LocalTest;

TEST_F(SaveBackend, EachNetworkSendsItsOwnIds) {
    identifiers() = {.gs_uid = "G", .idfa = "A"};
    for (const auto& [network, ids] : {std::pair("no", ""), {"adv", "A"}, {"gpg", "AG"}}) {
        OxaSocApi::setNetwork(network);
        Connection::sendSaveToServer();
        step(100);
        const Value sent = servers->calls(Service::SaveBackend).back().fields;
        EXPECT_EQ(sent["advertising_id"].toText() + sent["gs_uid"].toText(), ids);
    }
    OxaSocApi::setNetwork(CurrentNetwork::FBMOBILE);
    servers->forgetCalls();
    Connection::sendSaveToMobServer(false, "", "update", done(), done());
    step(6000);
    EXPECT_THAT(servers->names(Service::SaveBackend), IsEmpty());
    EXPECT_THAT(ends, IsEmpty());
}

TEST_F(SaveBackend, AnotherAccountsSaveIsNeverSent) {
    const struct {
        Identifiers ids;
        int coins;
    } cases[] = {{{.idfa = "A"}, 500}, {{}, 500},          {{.gs_uid = "G", .idfa = "B"}, 500}, {{.gs_uid = "H"}, 50},
                 {{.idfa = "A"}, 500}, {{.idfa = "C"}, 50}};
    for (const auto& [ids, coins] : cases) {
        setUser(R"({"coins": 500})");
        identifiers() = ids;
        Connection::sendSaveToServer();
        step(100);
        const Value sent = json(servers->calls(Service::SaveBackend).back().fields["save"].toText());
        EXPECT_EQ(sent["user"]["coins"], coins) << ids.gs_uid << "/" << ids.idfa;
    }
}

TEST_F(SaveBackend, ALateSaveStaysOutOfAnotherNetworkAndNobodyHearsOfItsGifts) {
    allowDialog(Dialogs::PopupCoinsReceived);
    backendSays(R"({"save": {"user": {"coins": 999}}, "country": "DE", "modify_info": {"coins": 949}})", 100);
    Connection::sendSaveToServer();
    OxaSocApi::setNetwork(CurrentNetwork::ADV);
    step(200);
    EXPECT_EQ(user()["coins"], 50);
    EXPECT_EQ(user()["country"], "DE");
    EXPECT_FALSE(DialogManager::isDialogs());
}

TEST_F(SaveBackend, AReplyThatALaterOneHasOvertakenTakesNothingBack) {
    backendSays(R"({"save": {"user": {"mirel_level": 1003, "coins": 50}, "levels": [{"level_id": 1001}]}})", 300);
    Connection::sendSaveToServer();
    step(10);
    backendSays("{}");
    Connection::sendSaveToServer();
    step(100);
    Connection::sendAddCoins(7);
    step(400);
    EXPECT_EQ(player().coins(), 57);
}

TEST_F(SaveBackend, RepliesOpenTheirNotices) {
    allowDialog(Dialogs::PopupCoinsReceived);
    allowDialog(Dialogs::PopupUpdate);
    const auto ask = [this](const char* reply) {
        backendSays(reply);
        Connection::sendSaveToMobServer(false, "", "update", done(), [this] { ends.emplace_back("failed"); });
        step(100);
    };
    ask("<html>");
    ask(R"({"modify_info": {"coins": -5}})");
    EXPECT_FALSE(DialogManager::isDialogs());
    ask(R"({"modify_info": {"coins": 100}})");
    ASSERT_TRUE(opened(Dialogs::PopupCoinsReceived));
    EXPECT_EQ(opened(Dialogs::PopupCoinsReceived)->coins, 100);

    ask(R"({"error": "invalid_game_version", "save": {"user": {"coins": 999}}})");
    EXPECT_TRUE(DialogManager::isPending(Dialogs::PopupUpdate));
    EXPECT_EQ(player().coins(), 50);
    EXPECT_THAT(ends, ElementsAre("done", "done", "done", "failed"));
}

TEST_F(SaveBackend, ACallOfItsOwnGivesTheParsedReply) {
    for (const char* reply : {"[]", "error", "<html>"}) {
        backendSays(reply);
        Connection::callMobileServer("get_actions_coins")
            .then([this](const Value& list) { ends.push_back(list.toText()); }, failed());
        step(100);
    }
    EXPECT_THAT(ends, ElementsAre("[]", "Data Error", "Internal Error"));
}

TEST_F(Authentication, ARewardLinkWaitsForFacebookAndIsSentOnce) {
    connectionState().invokeArguments = "mirel://open?sig_reward=S%2B&reward=R&x=1";
    logIn(CurrentNetwork::NO);
    Connection::sendAdLinkData();
    step(10'000);
    EXPECT_FALSE(connectionState().isSendAdLinkDataComplete);

    logIn(CurrentNetwork::FBMOBILE);
    servers->setLatency(1000);
    step(10'000);
    ASSERT_THAT(servers->names(Service::GameServer), ElementsAre("check_reward_link"));
    const Value sent = servers->calls(Service::GameServer)[0].fields;
    EXPECT_EQ(sent["link_reward"].toText() + " " + sent["sig_reward"].toText(), "R S%2B");
    EXPECT_TRUE(connectionState().isSendAdLinkDataComplete);

    connectionState().invokeArguments = "mirel://open?sig_reward=S";
    Connection::sendAdLinkData();
    EXPECT_EQ(connectionState().invokeArguments, "");

    logIn(CurrentNetwork::FBMOBILE);
    for (const char* link : {"?reward=1&sig_reward=S", "?reward=2&sig_reward=S"}) {
        connectionState().invokeArguments = link;
        if (std::exchange(connectionState().isSendAdLinkDataComplete, false))
            Connection::sendAdLinkData();
    }
    step(10'000);
    EXPECT_EQ(servers->calls(Service::GameServer).back().fields["link_reward"], "2") << "it came during the check";
    EXPECT_TRUE(connectionState().isSendAdLinkDataComplete);
}

} // namespace
} // namespace game
