// A player's life among the made-up friends: the whole program with the practice network, by taps alone.
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "engine/input/Input.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "friends/mail/MailItemRenderer.h"
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/catalog/Booster.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Inspection.h"
#include "showroom/Showroom.h"
#include "social/FriendRequest.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"
#include "social/mail/UserMail.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"
#include "widgets/level/LevelEntry.h"

namespace game {
namespace {

using kit::Fault;
using kit::Service;
using Kind = FriendRequest;

constexpr int COINS = 70;
constexpr int LOGIN_BONUS = 10;
constexpr const char* YES = "MessageCard/BtnYes";
constexpr const char* CLOSE = "BtnCloseViolet";
constexpr const char* ACCEPT = "BtnOkMail";

class Friends : public kit::ScreenTest {
protected:
    void arriveAt(int level, int lives = 5) {
        launch(Value::object({{"mirel_level", level}, {"coins", COINS}, {"life", lives}, {"isSplashShowed", true}}));
    }
    void launch(const Value& user = {}, std::optional<Shortcut> shortcut = {}) {
        kit::launchGame(servers, {.user = user, .options = {.shortcut = shortcut, .practice = true}});
        ASSERT_TRUE(kit::stepToFirstScreen());
        wait();
        closeAllBut(Dialogs::PopupDailyBonus);
    }

    /// Until the game has come to rest, also after requests that get no answer.
    static void wait(double ms = 2500) {
        step(ms);
        EXPECT_TRUE(stepUntil([] { return !BackLoading::checkBackLoading() || kit::findNode(YES); }, 60'000));
        Showroom::settle();
    }
    /// In the open dialog, when there is one.
    static void touch(const std::string& path, DisplayObject* root = nullptr) {
        if (!root && !path.starts_with("MessageCard"))
            root = DialogManager::currentDialog();
        EXPECT_TRUE(Showroom::tap(kit::node(path, root))) << path << " in " << openDialog().toString();
        wait();
    }
    static DialogId openDialog() { return DialogManager::currentDialogClass(); }
    static void closeAllBut(DialogId kept = {}) {
        for (int left = 10; left > 0 && openDialog() && openDialog() != kept; --left)
            touch(CLOSE);
    }
    static bool shows(std::string_view text) {
        return std::ranges::count(Inspection::textsOf(*DialogManager::currentDialog()), text) > 0;
    }

    /// To the map, with the daily bonus taken.
    void logIn() {
        touch("BtnSocial");
        touch(YES);
        ASSERT_TRUE(CurrentNetwork::isFb());
        closeAllBut();
    }
    /// Below the node; none when there is no such row.
    static DisplayObject* rowOf(int kind, DisplayObject& node) {
        if (const auto* row = dynamic_cast<MailItemRenderer*>(&node))
            return row->data()->request_id == kind ? &node : nullptr;
        if (Sprite* group = node.asSprite())
            for (DisplayObject* child : group->children())
                if (DisplayObject* row = rowOf(kind, *child))
                    return row;
        return nullptr;
    }
    static void answerLetter(int kind, const char* button = ACCEPT) {
        DisplayObject* row = rowOf(kind, kit::node("ContainerItems"));
        ASSERT_TRUE(row) << kind;
        touch(button, row);
    }
    /// With moves to spare, whose bonus beats every friend.
    void winCurrentLevel() { playCurrentLevel(60); }
    void playCurrentLevel(int moves) {
        LevelParams::levelFile()[std::to_string(player().mirel_level())].set("moveLimit", moves);
        touch(std::to_string(player().mirel_level()));
        touch("BtnPlay");
        ASSERT_TRUE(inLevel());
        for (settle(); inLevel() && !openDialog();)
            makeMove();
        wait();
    }
    /// With the window in view, and a machine that sleeps until then.
    static void leaveFor(int hours) {
        setWallClock(wallMs() + hours * 3'600'000.0, zoneOffsetMin());
        for (const int x : {10, 20}) {
            input().hover(x, 10);
            stepFrames(1);
        }
        wait();
    }
    void comeBackOnline() {
        servers.mendAll();
        wait(NetworkChecker::PING_INTERVAL + 5000);
    }
};

TEST_F(Friends, ALoginKeepsTheProgressLastsAndEndsOnTheOlderSave) {
    arriveAt(1013);
    touch("BtnSocial");
    touch("MessageCard/BtnNo");
    EXPECT_TRUE(CurrentNetwork::isNO());

    touch("BtnSocial");
    touch(YES);
    EXPECT_EQ(player().socData()->first_name, "Robin");
    ASSERT_NE(player().user_id, "");
    EXPECT_THAT(Log::getLoggerData().oldLog, testing::StartsWith("SocUID:fbm " + player().user_id + "\n"));
    EXPECT_EQ(player().mirel_level(), 1013);
    EXPECT_EQ(player().coins(), COINS + LOGIN_BONUS);
    ASSERT_EQ(openDialog(), Dialogs::PopupDailyBonus);
    touch("ButtonTake");
    const int coins = player().coins();
    EXPECT_GT(coins, COINS + LOGIN_BONUS);
    closeAllBut();
    EXPECT_EQ(FriendsManager::instance().allFriends().size(), 12u);
    EXPECT_GE(kit::node<Sprite>("friends").count(), 2);
    for (const auto& call : servers.calls(Service::Portraits))
        EXPECT_EQ(call.status, 200);

    restart();
    launch();
    EXPECT_TRUE(CurrentNetwork::isFb());
    EXPECT_FALSE(openDialog() || kit::findNode(YES));
    EXPECT_EQ(player().coins(), coins) << "neither bonus comes twice";

    touch("BtnSocial");
    EXPECT_TRUE(CurrentNetwork::isNO());
    EXPECT_EQ(player().coins(), COINS);
    EXPECT_EQ(UserMail::hasMail(), 0);
    EXPECT_EQ(kit::node<Sprite>("friends").count(), 0);
}

TEST_F(Friends, LivesAndGiftsGoBothWays) {
    arriveAt(1012, 0);
    touch("BtnMail");
    touch("BtnLogin");
    touch(YES);
    closeAllBut();

    touch("BtnMail");
    const int coins = player().coins();
    answerLetter(Kind::FRIEND_REQUEST_SEND_GIFT);
    EXPECT_GT(player().coins(), coins);
    answerLetter(Kind::FRIEND_REQUEST_LIFE, "BtnSendLifeMail");
    EXPECT_EQ(FriendsLock::instance().countOfLockedById(Kind::FRIEND_REQUEST_SEND_LIFE), 1);
    for (const int kind : {Kind::FRIEND_REQUEST_SEND_GIFT, Kind::FRIEND_REQUEST_COIN})
        answerLetter(kind);
    touch(CLOSE);

    touch("1012");
    touch("BtnPlay");
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    touch("BtnGreenSmall");
    touch("Button3Green2");
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    EXPECT_EQ(UserMail::hasMail(), 8) << "all who play answer";
    closeAllBut();

    touch("BtnMail");
    for (int lives = 1; lives <= 5; ++lives) {
        answerLetter(Kind::FRIEND_REQUEST_SEND_LIFE);
        EXPECT_EQ(player().life(), lives);
    }
    EXPECT_EQ(UserMail::hasMail(), 3);
}

TEST_F(Friends, ANewcomerFindsAsManyLettersAsTheButtonCounts) {
    arriveAt(1002);
    logIn();
    closeAllBut();
    touch("BtnMail");
    EXPECT_EQ(UserMail::hasMail(), 3);
    for (const int kind : {Kind::FRIEND_REQUEST_LIFE, Kind::FRIEND_REQUEST_COIN, Kind::FRIEND_REQUEST_SEND_LIFE})
        EXPECT_TRUE(rowOf(kind, kit::node("ContainerItems"))) << kind;
}

TEST_F(Friends, TheLoginOfferLogsInAndFriendsWriteOnceADay) {
    arriveAt(1012);
    DialogManager::showDialog(Dialogs::PopupFBLogin);
    wait();
    touch("BtnLogin");
    touch(YES);
    closeAllBut();
    touch("BtnMail");
    answerLetter(Kind::FRIEND_REQUEST_COIN);
    const int left = UserMail::hasMail();

    restart();
    launch();
    EXPECT_EQ(UserMail::hasMail(), left);
    restart();
    servers.settings().now = [today = servers.settings().now] { return today() + 24 * 60 * 60; };
    launch();
    EXPECT_GT(UserMail::hasMail(), left);
}

TEST_F(Friends, WriteOnTheNextDayOfAGameLeftOpenAlsoToANewcomer) {
    arriveAt(1003);                       // where no daily bonus is to be taken yet
    setWallClock(wallMs(), -9 * 60 - 30); // 21:30, in a zone of half hours
    logIn();
    const int letters = UserMail::hasMail();
    servers.settings().firstPurchasePack = Value::object({{"item_id", "1"}, {"count", 100}, {"price", 1.99}});
    leaveFor(2);
    EXPECT_EQ(UserMail::hasMail(), letters);
    leaveFor(1);
    EXPECT_GT(UserMail::hasMail(), letters);
    EXPECT_TRUE(SeedPacksList::isFirstPurchase());
}

TEST_F(Friends, WhoWereAskedYesterdayCanBeAskedAgainInAGameLeftOpen) {
    arriveAt(1012, 0);
    logIn();
    servers.forgetCalls();
    for (int day = 1; day <= 2; ++day) {
        touch("1012");
        touch("IconSendHeartTop");
        touch("BtnPlay");
        ASSERT_EQ(openDialog(), Dialogs::PopupBuyLifes);
        touch("BtnGreenSmall");
        touch("Button3Green2");
        EXPECT_EQ(std::ranges::count(servers.names(Service::GameServer), "request_friends"), 2 * day);
        closeAllBut();
        leaveFor(25);
        closeAllBut();
        Showroom::changeUser({{"life", 0}});
    }
}

TEST_F(Friends, WhoeverIsInvitedJoinsOnceTheNextDayAndBringsThePromisedCoins) {
    arriveAt(1002);
    logIn();
    DialogManager::showDialog(Dialogs::PopupInviteFriends);
    wait();
    const int promised = std::stoi(textOf("ElementsInviteFriends/tfCount"));
    touch("Button3Green2");
    for (const int days : {1, 10}) { // a letter that is not opened waits
        leaveFor(days * 24 + 1);
        closeAllBut();
    }
    DialogManager::showDialog(Dialogs::PopupInviteFriends);
    wait();
    EXPECT_TRUE(shows(LangManager::get("invite_nobody")));
    touch(CLOSE);

    touch("BtnMail");
    const int coins = player().coins();
    for (int friends = 0; friends < 4; ++friends)
        answerLetter(Kind::FRIEND_ACCEPTED_INVITATION);
    EXPECT_EQ(player().coins(), coins + 4 * promised);
    touch(CLOSE);
    leaveFor(25);
    EXPECT_EQ(std::ranges::count(UserMail::getInMail(), Kind::FRIEND_ACCEPTED_INVITATION, &MailRecord::request_id), 0);
}

TEST_F(Friends, TheBonusOfANewDayComesBeforeALevelWhoseStartWaitsBehindAnotherDialog) {
    arriveAt(1013, 0);
    logIn();
    for (const char* detour : {"BtnPlay", "BtnInviteGreen"}) {
        touch("1013");
        touch(detour);
        ASSERT_NE(openDialog(), Dialogs::PopupLevelStart);
        leaveFor(24);
        touch(CLOSE);
        EXPECT_EQ(openDialog(), Dialogs::PopupDailyBonus) << detour;
        touch(CLOSE);
        EXPECT_EQ(openDialog(), Dialogs::PopupLevelStart) << detour;
        touch(CLOSE);
    }
}

TEST_F(Friends, TheBonusOfANewDayWaitsForTheInternet) {
    arriveAt(1013);
    logIn();
    for (const bool isServerThere : {true, false}) {
        isServerThere ? servers.fail(Service::Ping, Fault::Down) : servers.failAll(Fault::Down);
        app().setBackground(true);
        setWallClock(wallMs() + 86'400'000);
        app().setBackground(false);
        wait(10'000);
        EXPECT_FALSE(openDialog());
        comeBackOnline();
        EXPECT_EQ(openDialog(), Dialogs::PopupDailyBonus);
        closeAllBut();
    }
}

TEST_F(Friends, TimeGoesOnWhenItsSecondsNoLongerFitInto32Bits) {
    constexpr int DAY = 24 * 60 * 60;
    constexpr double FIRST_TOO_LARGE = 2'147'483'648; ///< on 19 January 2038
    setWallClock((FIRST_TOO_LARGE - DAY / 2) * 1000);
    arriveAt(1020, 0);
    logIn();
    UserBoosters::addToBooster(Booster::VIP, 1, 2 * DAY);
    leaveFor(24);
    EXPECT_EQ(player().life(), 5);
    EXPECT_GT(UserMail::hasMail(), 5);
    ASSERT_TRUE(UserBoosters::getVIP());
    EXPECT_NEAR(UserBoosters::getVIP()->timeLeftSec(), DAY, 60);
}

TEST_F(Friends, AShortcutLogsInWhereTheServersAreThrownAwayToo) {
    servers.settings().throwaway = true;
    launch({}, Shortcut{.level = 1040, .screen = MIRELWORLD_SCREEN});
    logIn();
    EXPECT_EQ(player().mirel_level(), 1040);
}

TEST_F(Friends, TheStripShowsScoresSendsALifeAndLeadsToTheInvitationAndBack) {
    arriveAt(1012);
    logIn();
    touch("1012");
    EXPECT_TRUE(shows("Amara"));
    touch("IconSendHeartTop");
    EXPECT_EQ(FriendsLock::instance().countOfLockedById(Kind::FRIEND_REQUEST_SEND_LIFE), 1);
    touch("BtnInviteGreen");
    EXPECT_TRUE(shows("Mateo") && !shows("Amara"));
    touch("Button3Green2");
    EXPECT_EQ(FriendsLock::instance().countOfLockedById(Kind::FRIEND_REQUEST_INVITE), 4);
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelStart);
}

TEST_F(Friends, AWinBeatsRecordsAndOvertakesAFriend) {
    arriveAt(1011); // where Leo stands
    logIn();
    std::vector<std::string> shown;
    for (int wins = 0; wins < 2; ++wins) {
        winCurrentLevel();
        EXPECT_TRUE(shows("Robin")) << "the player leads the friends' scores under the win";
        for (int left = 10; left > 0 && openDialog(); --left) {
            shown.push_back(openDialog().toString());
            const bool boasts =
                openDialog() == Dialogs::PopupBeatRecord || openDialog() == Dialogs::PopupBeatFriendProgress;
            touch(boasts ? "BtnTell" : CLOSE);
        }
    }
    EXPECT_THAT(shown, testing::IsSupersetOf({"PopupBeatRecord", "PopupBeatFriendProgress"}));
    EXPECT_EQ(servers.account("7000")["save"]["user"]["mirel_level"], 1013);
}

TEST_F(Friends, ALoginOverALostLevelLeadsToAMapWithFriends) {
    arriveAt(1013);
    playCurrentLevel(1);
    closeAllBut(Dialogs::PopupLevelLoss);
    touch("BtnEnterBlue");
    touch(YES);
    closeAllBut();
    EXPECT_TRUE(CurrentNetwork::isFb() && !inLevel());
    EXPECT_EQ(player().life(), 4);
    EXPECT_GT(kit::node<Sprite>("friends").count(), 0);

    touch("BtnSocial");
    EXPECT_EQ(kit::node<Sprite>("friends").count(), 0);
}

TEST_F(Friends, AWinAfterALoginInTheLevelToAnAccountThatIsNotAsFarIsThereAfterTheLogout) {
    arriveAt(1011);
    logIn();
    touch("BtnSocial");
    closeAllBut();
    winCurrentLevel();
    closeAllBut();
    Showroom::changeUser({{"register_time_sec", 0}}); // newer players are not offered the login
    ASSERT_EQ(player().mirel_level(), 1012);
    playCurrentLevel(1);
    ASSERT_EQ(openDialog(), Dialogs::PopupPrefailMobile);
    touch("BtnEnterBlue");
    touch(YES);
    ASSERT_TRUE(CurrentNetwork::isFb() && inLevel());
    EXPECT_EQ(player().mirel_level(), 1011);
    touch("Btn5Green");
    ASSERT_TRUE(inLevel() && !openDialog());
    FruitGame::instance()->gameWin();
    wait(20000);
    closeAllBut();
    EXPECT_FALSE(inLevel());
    EXPECT_EQ(player().mirel_level(), 1011);
    touch("BtnSocial");
    EXPECT_EQ(player().mirel_level(), 1013);
}

TEST_F(Friends, WhatIsWonAfterAStartWithoutTheInternetIsThereAtTheNextLogin) {
    arriveAt(1013);
    logIn();
    restart();
    servers.failAll(Fault::Down);
    launch();
    EXPECT_TRUE(CurrentNetwork::isNO());
    winCurrentLevel();
    EXPECT_EQ(player().mirel_level(), 1014);

    servers.mendAll();
    restart();
    launch();
    EXPECT_TRUE(CurrentNetwork::isFb());
    EXPECT_EQ(player().mirel_level(), 1014);
    EXPECT_GT(UserLevels::getLevelStars(1013), 0);
    EXPECT_EQ(servers.account("7000")["save"]["user"]["mirel_level"], 1014);
}

TEST_F(Friends, NoLevelOpensByItselfWhileALoginIsUnderWay) {
    arriveAt(1013);
    winCurrentLevel();
    ASSERT_EQ(openDialog(), Dialogs::PopupLevelWin);
    servers.fail(Service::GameServer, Fault::Silence);
    kit::tap("BtnEnterBlue");
    ASSERT_TRUE(stepUntil([] { return kit::findNode(YES); }, 5000));
    step(1000);
    kit::tap(YES);
    step(500);
    ASSERT_TRUE(CurrentNetwork::isFb());
    input().key(Key::Back);
    step(6000);
    EXPECT_TRUE(CurrentNetwork::isFb());
    EXPECT_FALSE(openDialog()) << "it would stay when the login fails, for a level of another save";
}

TEST_F(Friends, ALevelThatIsChosenWhileALoginIsUnderWayWaitsForTheSaveThatItBelongsTo) {
    arriveAt(1013);
    servers.fail(Service::GameServer, Fault::Silence);
    MobileNetworkingManager::connectTo(OxaSocApi::FBMOBILE, {});
    ASSERT_TRUE(stepUntil([] { return kit::findNode(YES); }, 5000));
    step(1000);
    kit::tap(YES);
    step(500);
    LevelEntry::enter(1013, LevelEntry::amuletsFor(1013), "[Test]");
    step(3000);
    EXPECT_FALSE(Display::screenGame());
    EXPECT_TRUE(stepUntil([] { return Display::screenGame(); }, 60'000));
    EXPECT_TRUE(CurrentNetwork::isNO()) << "the login has failed, and the save is the one of before";
}

TEST_F(Friends, AMapThatWasShownBeforeTheLoginFailedIsReplacedByThatOfTheLocalSave) {
    arriveAt(1011);
    logIn();
    winCurrentLevel();
    closeAllBut();
    restart();
    kit::launchGame(servers, {.options = {.practice = true}});
    servers.fail(Service::GameServer, Fault::Silence);
    step(5000);
    app().setBackground(true);
    step(18'000);
    app().setBackground(false);
    ASSERT_TRUE(kit::stepToFirstScreen());
    ASSERT_TRUE(CurrentNetwork::isFb() && MobileNetworkingManager::isSwitching());
    LevelEntry::enter(1012, LevelEntry::amuletsFor(1012), "[Test]");
    wait(20'000);
    ASSERT_TRUE(CurrentNetwork::isNO());
    EXPECT_FALSE(Display::screenGame());
    EXPECT_EQ(player().mirel_level(), 1011);
}

class LostConnection : public Friends, public testing::WithParamInterface<Fault> {};

INSTANTIATE_TEST_SUITE_P(Friends, LostConnection, testing::Values(Fault::Down, Fault::Silence, Fault::LostAnswer),
                         testing::PrintToStringParamName());

TEST_P(LostConnection, DuringTheLoginLeavesThePlayerAsBeforeAndTheBonusOwed) {
    arriveAt(1012);
    touch("BtnSocial");
    servers.failAll(GetParam());
    touch(YES);
    wait(60'000);
    EXPECT_TRUE(CurrentNetwork::isNO() && Root3d::instance().touchable());
    EXPECT_EQ(player().coins(), COINS);

    comeBackOnline();
    closeAllBut();
    touch("BtnSocial");
    EXPECT_TRUE(CurrentNetwork::isFb());
    EXPECT_EQ(player().coins(), COINS + LOGIN_BONUS);
}

TEST_P(LostConnection, CostsNoLetterItsGiftAndGivesNoneTwice) {
    arriveAt(1012, 1);
    logIn();
    touch("BtnMail");
    const int coins = player().coins();
    const auto answerInVain = [&](int kind) {
        servers.fail(Service::GameServer, GetParam());
        answerLetter(kind);
        wait(20'000);
        servers.mendAll();
    };
    answerInVain(Kind::FRIEND_REQUEST_COIN);
    EXPECT_EQ(player().coins(), coins);
    answerLetter(Kind::FRIEND_REQUEST_COIN);
    EXPECT_EQ(player().coins(), coins + 1);

    // A letter that the server has used up is paid at the next start; any other is still there.
    answerInVain(Kind::FRIEND_REQUEST_SEND_GIFT);
    answerInVain(Kind::FRIEND_REQUEST_SEND_LIFE);
    for (int starts = 0; starts < 2; ++starts) {
        restart();
        launch();
        closeAllBut();
        touch("BtnMail");
        for (const int kind :
             {Kind::FRIEND_REQUEST_SEND_GIFT, Kind::FRIEND_REQUEST_SEND_GIFT, Kind::FRIEND_REQUEST_SEND_LIFE})
            if (rowOf(kind, kit::node("ContainerItems")))
                answerLetter(kind);
        EXPECT_EQ(UserMail::hasMail(), 1) << "the request for a life";
        EXPECT_EQ(player().coins(), coins + 1 + 2 * 3);
        EXPECT_EQ(player().life(), 2);
    }
    EXPECT_EQ(servers.account("7000")["owed"].size(), 0u);
}

TEST_P(LostConnection, NeverHoldsThePlayerInADialog) {
    arriveAt(1014, 1); // where Otto stands
    touch("BtnSocial");
    touch(YES);
    // The probe still gets through, so each request is really made.
    servers.fail(Service::GameServer, GetParam());
    const auto tryOut = [](const char* path) {
        touch(path);
        wait(60'000);
    };
    tryOut("ButtonTake");
    tryOut(CLOSE);
    closeAllBut();

    touch("BtnMail");
    answerLetter(Kind::FRIEND_REQUEST_COIN);
    answerLetter(Kind::FRIEND_REQUEST_LIFE, "BtnSendLifeMail");
    wait(120'000);
    closeAllBut();
    touch("BtnSocialUserAdd");
    tryOut("Button3Green2");
    closeAllBut(); // a minute without a touch brings the invitation again

    winCurrentLevel();
    servers.failAll(GetParam());
    wait(30'000);
    closeAllBut();
    EXPECT_FALSE(openDialog());
    EXPECT_EQ(player().mirel_level(), 1015);

    // The next start brings the win to the server.
    servers.mendAll();
    restart();
    launch();
    EXPECT_TRUE(CurrentNetwork::isFb());
    EXPECT_EQ(servers.account("7000")["save"]["user"]["mirel_level"], 1015);
}

} // namespace
} // namespace game
