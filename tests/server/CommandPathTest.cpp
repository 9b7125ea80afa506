#include "server/path/CommandPath.h"

#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "server/ClientTest.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class Path : public FacebookTest {
protected:
    void send(const char* command = "open_location", const Value& params = {}) {
        CommandPath::sendCommand(
            command, params, [this] { ends.emplace_back("done"); }, failed());
    }
    size_t attempts() const { return servers->calls(Service::GameServer).size(); }
    Value lastEnvelope() const { return servers->calls(Service::GameServer).back().fields; }
};

TEST_F(Path, TheServerAcceptsTheSignatureOfEveryKindOfValue) {
    identifiers() = {.gs_uid = "G", .idfa = "A", .cp_id = "business-secret"};
    setWallClock(wallMs() + 123);
    const Value params =
        json(R"({"time": 1, "a": [1, "x", 0.5], "a1": null, "Z": true, "😀": "Мирель", "ｚ": {"k": 1}})");
    send("v_action", params);
    step(100);

    EXPECT_THAT(ends, ElementsAre("done"));
    const Value envelope = lastEnvelope();
    EXPECT_EQ(envelope["time"], ServerClock::getUnixTime());
    EXPECT_EQ(envelope["user_id"], ME);
    EXPECT_EQ(envelope["instance"], 1);
    EXPECT_EQ(envelope["token_for_business"], "business-secret");
    EXPECT_FALSE(envelope.has("__mobile_save_pack"));
}

TEST_F(Path, RefusesInsideTheCall) {
    connectionState().AuthSocReady = false;
    send();
    logIn(CurrentNetwork::NO);
    send();
    servers->failAll(Fault::Down);
    step(NetworkChecker::PING_INTERVAL + 100);
    send();
    EXPECT_THAT(ends, ElementsAre("Internal Error", "Internal Error", "Network Error"));
    EXPECT_EQ(attempts(), 0u);
}

TEST_F(Path, TriesOnlyBrokenTransfersAgain) {
    const struct {
        Fault fault;
        int times;
        size_t attempts;
        const char* end;
    } cases[] = {
        {Fault::Down, 4, 5, "done"},       {Fault::Down, 5, 5, "Network Error "},
        {Fault::HalfReply, 1, 2, "done"},  {Fault::ServerError, 9, 5, "Network Error "},
        {Fault::Silence, 1, 1, "Timeout"}, {Fault::Rubbish, 1, 1, "Empty Response"},
    };
    for (const auto& [fault, times, expectedAttempts, end] : cases) {
        SCOPED_TRACE(testing::PrintToString(fault));
        ends.clear();
        servers->mendAll();
        servers->forgetCalls();
        servers->fail(Service::GameServer, fault, {.times = times});
        Root3d::instance().setTouchable(false);
        send();
        step(5100);
        EXPECT_THAT(ends, ElementsAre(StartsWith(end)));
        EXPECT_EQ(attempts(), expectedAttempts);
        EXPECT_EQ(Root3d::instance().touchable(), ends.back() != "done");
    }
}

TEST_F(Path, SendsOneAtATimeAndCancelsFromTheLast) {
    servers->setLatency(100);
    for (const char* command : {"open_location", "v_action", "check_reward_link", "open_location"})
        CommandPath::sendCommand(
            command, {}, [this] { ends.emplace_back("done"); },
            [this, command](const std::string& reason) {
                ends.push_back(concat(command, " ", reason));
                Connection::cancelCurrentRequests();
            });
    step(150);
    EXPECT_THAT(servers->names(Service::GameServer), ElementsAre("open_location", "v_action"));

    Connection::cancelCurrentRequests();
    send();
    step(1000);
    EXPECT_THAT(ends,
                ElementsAre("done", "open_location Cancel", "check_reward_link Cancel", "v_action Cancel", "done"));
    EXPECT_EQ(attempts(), 3u);
}

TEST_F(Path, ACommandSentFromAnAnswerGoesOutOnce) {
    servers->setLatency(100);
    CommandPath::sendCommand("v_action", {}, [this] { send(); });
    step(1000);
    EXPECT_THAT(servers->names(Service::GameServer), ElementsAre("v_action", "open_location"));
}

TEST_F(Path, ASlowReplyThatKeepsArrivingIsNoSilence) {
    const auto drip = [this](Service service, const std::string& body) {
        http().route(servers->addressOf(service), HttpReply{.body = toBytes(body), .pieceBytes = 1, .pieceMs = 4000});
    };
    drip(Service::GameServer, Base64Fast::encodeString("{ }"));
    drip(Service::SaveBackend, "{  }");
    send();
    step(20'000);
    OxaSocApi::setNetwork(CurrentNetwork::NO);
    Connection::sendSaveToMobServer(false, "", "update", done());
    step(20'000);
    EXPECT_THAT(ends, ElementsAre("done", "done"));
}

TEST_F(Path, TimeInTheBackgroundIsNoSilence) {
    servers->fail(Service::GameServer, Fault::Silence);
    send();
    step(4000);
    app().setBackground(true);
    step(60'000);
    app().setBackground(false);
    step(4900);
    EXPECT_THAT(ends, IsEmpty());
    step(200);
    EXPECT_THAT(ends, ElementsAre("Timeout"));
}

TEST_F(Path, TheLostNetworkMarkStaysUntilTheServerHasTheSave) {
    Connection::sendAddCoins(10);
    step(0);
    const std::function<void()> mishaps[] = {
        [&] { servers->fail(Service::GameServer, Fault::Silence, {.times = 1}); },
        [&] { after(0, Connection::cancelCurrentRequests), servers->setLatency(100); },
        [&] { gameServerSays(R"({"status": "error"})"); },
        [&] { gameServerSays("half a rep"); },
    };
    for (const auto& mishap : mishaps) {
        mishap();
        send();
        EXPECT_EQ(saved()["lostNetOnSoc"], false);
        step(6000);
        EXPECT_EQ(saved()["lostNetOnSoc"], true);
    }

    gameServerSays("{}");
    send();
    step(100);
    EXPECT_EQ(saved()["lostNetOnSoc"], false);
    const Value sent = json(Base64Fast::decodeToString(http().log().back().field("data")));
    EXPECT_EQ(sent["__mobile_save_pack"]["user"]["coins"], 60);
}

TEST_F(Path, AWinThatTheServerDeclinesTravelsWithTheNextCommand) {
    gameServerSays(R"({"status": "error"})");
    end(1001, true);
    step(100);
    gameServerSays("{}");
    send();
    const Value sent = json(Base64Fast::decodeToString(http().log().back().field("data")));
    EXPECT_EQ(sent["__mobile_save_pack"]["user"]["mirel_level"], 1002);
}

TEST_F(Path, APerformedCommandFailsWithTheReasonOfItsReply) {
    const std::pair<const char*, const char*> cases[] = {
        {R"({"status": "error", "ERROR": "No Mine"})", "No Mine"},
        {R"({"status": "error"})", "Unknown"},
        {R"({"status": "error", "ERROR": ""})", "Error Server Unknown Fault"},
        {"error", "Error Parse Response"},
        {"{", "Error Parse Response"},
        {"{}", "Error Check Response"},
        {R"({"rolled": {"is_rolled": true}})", "done"},
    };
    for (const auto& [reply, end] : cases) {
        ends.clear();
        gameServerSays(reply);
        Connection::wheelMineFriendRetry({}, done(), failed());
        step(100);
        EXPECT_THAT(ends, ElementsAre(end)) << reply;
        EXPECT_EQ(saved()["lostNetOnSoc"], ends.back() != "done") << reply;
    }
}

TEST_F(Path, AnEmulatedReplyIsDroppedAfterAChangeOfNetwork) {
    Connection::startLevel({}, done(), failed());
    OxaSocApi::setNetwork(CurrentNetwork::NO);
    step(0);
    EXPECT_THAT(ends, ElementsAre("Cancel"));
    EXPECT_EQ(user()["life"], 5);
}

TEST_F(Path, AnAnswerEndsWithItsOwnerButTheCommandDoesNot) {
    const auto dialog = make<Object>();
    Connection::buyBoosterForSeeds(item(17), done(), failed(), "", dialog);
    dialog->dispose();
    step(0);
    EXPECT_THAT(ends, IsEmpty());
    EXPECT_EQ(player().coins(), 21);
}

TEST_F(Path, NoSecretReachesTheLog) {
    identifiers().cp_id = "business-secret";
    logIn(CurrentNetwork::NO);
    backendSays(R"({"save": {"user": {}, "token_for_business": "business-secret"}})");
    Connection::sendSaveToServer();
    step(100);
    backendSays(R"({"save": {"token_for_business": "business-secret", "us)");
    Connection::sendSaveToServer();
    step(100);
    gameServerSays(R"({"token_for_business": "business-secret"})");
    logIn(CurrentNetwork::FBMOBILE);
    EXPECT_THAT(Log::getLoggerData().log, testing::AllOf(testing::HasSubstr("token_for_business"),
                                                         testing::Not(testing::HasSubstr("business-secret"))));
}

} // namespace
} // namespace game
