/*
 * Drives the social login through a simulated game with scripted platform services and fake
 * servers, and checks which network and which save the player ends up with. A run begins with
 * play(), which scripts the services before the launch and steps to the hand-over. tapLogin() then
 * switches: it ends with "fbm" when the login succeeds, and with "Cancel" when it fails or when
 * the tap was a logout. playAgain() restarts first, and what the device and the servers have
 * stored carries over. Coins added by earn() show afterwards which save is in use.
 */
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "core/net/NetworkChecker.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "kit/FakeNetwork.h"
#include "kit/GameTest.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "shell/MobileNetworkingManager.h"
#include "social/friends/FriendsManager.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

using kit::Fault;
using kit::Service;

class Login : public kit::GameTest {
protected:
    /// A run on a device whose Facebook user has that id.
    void play(const std::string& facebookId = "77", const std::string& script = "{}", const Value& user = {}) {
        // These answers let a login succeed from end to end. The test's own script is passed after
        // them, so that its entry for a service, such as a failing "social.login", is the one that
        // counts.
        services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
            "social.graph": [{"ok": {"object": {"id": ")" +
                                    facebookId + R"("}}}]})"));
        services().script(parseJson(script));
        kit::launchGame(servers, {.user = user});
        kit::useBlankMap();
        facebook = kit::FakeNetwork::install(facebookId, {kit::person("1")});
        // A failed ASSERT_TRUE leaves only play(); the test that called it goes on.
        ASSERT_TRUE(kit::stepToHandOver());
        step(2000);
    }
    // The 70 coins are the base of the sums below: 70 and earn(5) make 75. playAgain() hands over
    // no user, so whatever it finds comes from a stored save.
    void playAtLevel1005(const std::string& script = "{}") {
        play("77", script, Value::object({{"mirel_level", 1005}, {"coins", 70}}));
    }
    void playAgain(const std::string& facebookId = "77", const std::string& script = "{}") {
        restart();
        play(facebookId, script);
    }

    /// Taps the login button, waits for the end, and expects a game that takes touches.
    std::string tapLogin() {
        std::string outcome;
        // One handler serves both arguments of then(), so the wait ends whichever way the login
        // goes. An empty outcome means that it is still under way.
        const auto note = [&](const std::string& text) { outcome = text; };
        MobileNetworkingManager::connectToSocialWeb().then(note, note);
        // Checked before any step, because the lock has to be in place as soon as the call
        // returns.
        EXPECT_FALSE(Root3d::instance().touchable());
        EXPECT_TRUE(stepUntil([&] { return !outcome.empty(); }, 60'000));
        step(1500);
        EXPECT_TRUE(Root3d::instance().touchable());
        EXPECT_FALSE(BackLoading::checkBackLoading());
        EXPECT_TRUE(connectionState().AuthSocReady);
        return outcome;
    }
    static void earn(int coins) {
        Connection::sendAddCoins(coins);
        step(100);
    }

    // Set anew by each play(). Tests change its answerMs after that call to stretch the loading of
    // the friends.
    Weak<kit::FakeNetwork> facebook;
};

// Logged in, 70 coins become 75, and the next run starts as "fbm" without a tap. Another 5 make 80
// on the server, then the second tap logs out and the local save still has its 70. The last run
// shows that the logout outlives a restart.
TEST_F(Login, TakesTheProgressAlongAndLeavesTheLocalSaveBehind) {
    playAtLevel1005();
    EXPECT_EQ(tapLogin(), "fbm");
    EXPECT_EQ(player().mirel_level(), 1005);
    EXPECT_EQ(player().socData()->network_id, "77");
    EXPECT_EQ(FriendsManager::instance().appFriends().size(), 1u);
    earn(5);

    playAgain();
    EXPECT_EQ(OxaSocApi::network(), "fbm");
    EXPECT_EQ(player().coins(), 75);

    earn(5);
    EXPECT_EQ(tapLogin(), "Cancel");
    EXPECT_EQ(servers.account("77")["save"]["user"]["coins"], 80);
    EXPECT_EQ(player().coins(), 70);
    EXPECT_TRUE(FriendsManager::instance().appFriends().empty());
    playAgain();
    EXPECT_EQ(OxaSocApi::network(), "no");
}

// The four scripts stop at different points: the login is cancelled, it fails otherwise, the graph
// never answers, or it answers without an object. Each has to end as one cancel event, with the
// local 70 coins in place.
TEST_F(Login, ThatDoesNotGetThroughLeavesThePlayerWhereTheyWere) {
    for (const char* script : {R"({"social.login": [{"fail": "Cancel"}]})", R"({"social.login": [{"fail": "Broken"}]})",
                               R"({"social.graph": [{"never": true}]})", R"({"social.graph": [{"ok": {}}]})"}) {
        SCOPED_TRACE(script);
        restart();
        playAtLevel1005(script);
        int cancels = 0;
        const auto listener = make<Object>();
        EventManager::add(ApplicationEvents::SOCIAL_NETWORK_CHANGED_CANCEL, listener, [&] { ++cancels; });
        EXPECT_EQ(tapLogin(), "Cancel");
        EXPECT_EQ(cancels, 1);
        EXPECT_EQ(OxaSocApi::network(), "no");
        EXPECT_EQ(player().coins(), 70);
    }
}

// The coin earned after each refusal tells the tries apart. Four faults give 70 + 4 = 74, so a
// copy kept from an earlier try would show up as a smaller sum in the final login.
TEST_F(Login, RefusedByTheGameServerKeepsNoStaleCopyOfTheSave) {
    playAtLevel1005();
    for (const Fault fault : {Fault::Down, Fault::Silence, Fault::ServerError, Fault::Rubbish}) {
        SCOPED_TRACE(testing::PrintToString(fault));
        servers.fail(Service::GameServer, fault);
        EXPECT_EQ(tapLogin(), "Cancel");
        servers.mendAll();
        earn(1);
    }
    EXPECT_EQ(tapLogin(), "fbm");
    EXPECT_EQ(player().coins(), 74);
}

// With the save backend silent as well, falling back takes time. The wait stops at the first
// moment that takes touches, and by then the switch must be over.
TEST_F(Login, KeepsTheGameLockedUntilItHasFallenBackToTheLocalSave) {
    playAtLevel1005();
    servers.fail(Service::GameServer, Fault::ServerError);
    servers.fail(Service::SaveBackend, Fault::Silence);
    MobileNetworkingManager::connectToSocialWeb();
    ASSERT_TRUE(stepUntil([] { return Root3d::instance().touchable(); }, 60'000));
    EXPECT_FALSE(MobileNetworkingManager::isSwitching());
}

// The second call is a logout. Its limit is 1000 instead of the usual 60'000, so waiting for the
// silent server would fail the test.
TEST_F(Login, IsLeftAtOnceWhileTheGameServerIsSilent) {
    playAtLevel1005();
    EXPECT_EQ(tapLogin(), "fbm");
    servers.fail(Service::GameServer, Fault::Silence);
    MobileNetworkingManager::connectToSocialWeb();
    EXPECT_TRUE(stepUntil([] { return !MobileNetworkingManager::isSwitching(); }, 1000));
}

TEST_F(Login, CutOffByTheEndOfTheProcessKeepsNoStaleCopyOfTheSave) {
    playAtLevel1005();
    servers.fail(Service::GameServer, Fault::Silence);
    MobileNetworkingManager::connectToSocialWeb();
    // Long enough for the network to become "fbm" while the game server still owes its answer. The
    // assertion makes sure that the restart cuts the switch in the middle.
    step(3000);
    ASSERT_EQ(OxaSocApi::network(), "fbm");
    servers.mendAll();

    playAgain();
    earn(5);
    EXPECT_EQ(tapLogin(), "fbm");
    EXPECT_EQ(player().coins(), 75);
}

TEST_F(Login, EndsWhenTheInternetGoesWhileTheFriendsLoad) {
    playAtLevel1005();
    // Ten times the limit in tapLogin(), so only the lost connection, scheduled before the tap,
    // can end this login.
    facebook->answerMs = 600'000;
    after(1000, [this] {
        servers.failAll(Fault::Down);
        NetworkChecker::checkNetwork();
    });
    EXPECT_EQ(tapLogin(), "Cancel");
    EXPECT_EQ(player().coins(), 70);
}

// The first tap logs in, the second logs out and the third logs in again. The amulet is added to
// the local save, and the slowed friends keep the last login open while it runs out. The fireballs
// counted on the network must come back unchanged.
TEST_F(Login, KeepsTheBoostersApartWhenOneRunsOutWhileTheFriendsLoad) {
    constexpr int FIREBALL = ShopListItems::BOOSTER_FIREBALL;
    playAtLevel1005();
    tapLogin();
    UserBoosters::addToBooster(FIREBALL, 7);
    const int onFacebook = UserBoosters::getCountById(FIREBALL);
    tapLogin();

    UserBoosters::addToBooster(ShopListItems::AMULET_OF_LIFE, 1, 2);
    facebook->answerMs = 1000;
    EXPECT_EQ(tapLogin(), "fbm");
    EXPECT_EQ(UserBoosters::getCountById(FIREBALL), onFacebook);
}

TEST_F(Login, LeavesTheFirstPurchaseOfferWithTheNetworkThatMadeIt) {
    servers.backend().gameServer.on("auth", [](backend::Command& command) {
        command.reply.set("bonus_coins_pack", Value::object({{"item_id", 1}, {"count", 70}}));
    });
    playAtLevel1005();
    tapLogin();
    EXPECT_TRUE(SeedPacksList::isFirstPurchase());
    tapLogin();
    EXPECT_FALSE(SeedPacksList::isFirstPurchase());
}

// The silent server turns one start into a run without a network, but the login is not forgotten:
// the next start is "fbm" again with 70 + 5 = 75 coins.
TEST_F(Login, IsTriedAgainAtTheNextStartAfterOneWithoutTheServer) {
    playAtLevel1005();
    tapLogin();
    earn(5);
    servers.fail(Service::GameServer, Fault::Silence);
    playAgain();
    EXPECT_EQ(OxaSocApi::network(), "no");
    servers.mendAll();
    playAgain();
    EXPECT_EQ(OxaSocApi::network(), "fbm");
    EXPECT_EQ(player().coins(), 75);
}

TEST_F(Login, GivesEachUserOfOneDeviceTheirOwnSave) {
    playAtLevel1005();
    tapLogin();
    playAgain("88");
    EXPECT_EQ(OxaSocApi::network(), "fbm");
    EXPECT_EQ(player().mirel_level(), 1001);
    earn(5);
    playAgain("77");
    EXPECT_EQ(player().mirel_level(), 1005);
    playAgain("88");
    // User 88 had no save before, so these are the 50 coins of a new account and the 5 earned
    // above.
    EXPECT_EQ(player().coins(), 55);
}

// The advertising id is on offer in all three runs, so "gpg" is a choice over "adv". Both networks
// carry on the same progress: 70 + 1 + 1 = 72.
TEST_F(Login, AtTheStartPrefersTheGameServiceEvenOnADayWhenItIsSilent) {
    const std::string advertising = R"("ids.advertising": [{"ok": "ad-1"}])";
    playAtLevel1005("{" + advertising + "}");
    EXPECT_EQ(OxaSocApi::network(), "adv");
    earn(1);
    playAgain("77", "{" + advertising + R"(, "games.signIn": [{"ok": {"id": "g-1"}}]})");
    EXPECT_EQ(OxaSocApi::network(), "gpg");
    earn(1);
    playAgain("77", "{" + advertising + R"(, "games.signIn": [{"never": true}]})");
    EXPECT_EQ(OxaSocApi::network(), "gpg");
    EXPECT_EQ(player().coins(), 72);
}

} // namespace
} // namespace game
