#include "core/log/Log.h"
#include "core/util/GameUtils.h"
#include "device/SleepLocks.h"
#include "engine/input/Input.h"
#include "engine/input/KeyEvent.h"
#include "engine/sound/Mixer.h"
#include "kit/FakeNetwork.h"
#include "kit/GameTest.h"
#include "kit/Gestures.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserLevels.h"
#include "player/saves/Saves.h"
#include "rules/FruitConstants.h"
#include "server/Connection.h"
#include "server/ConnectionState.h"
#include "shell/Display.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsLock.h"
#include "social/friends/FriendsManager.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

namespace game {
namespace {

using namespace testing;
using eng::Value;

/// Notes what it is asked, and stays open.
struct NotingDialog : TesselBaseDialog, ComicFace {
    explicit NotingDialog(std::string& notes)
        : TesselBaseDialog({.pack = "PopupExitGameNoMovesConnectionLost", .node = "PopupExitGame"}), notes(notes) {}
    void onCloseCallback() override { notes += "close"; }
    void onNext() override { notes += "next"; }

    std::string& notes;
};

struct NotingLevel : Sprite, GameScreenFace {
    explicit NotingLevel(std::string& notes) : notes(notes) {}
    bool ready() const override { return laidOut; }
    void exitClickHandler() override { notes += "exit"; }
    void onDeactivate() override {}

    std::string& notes;
    bool laidOut = false;
};

struct NotingMine : Sprite, MineFace {
    explicit NotingMine(std::string& notes) : notes(notes) {}
    void meGo(int) override {}
    void hideMineLocation() override { notes += "leave"; }

    std::string& notes;
};

class Running : public kit::GameTest {
protected:
    void launch() {
        kit::launchGame(servers, {.user = Value::object({{"isSplashShowed", true}, {"mirel_level", 1002}})});
        kit::useBlankMap();
        for (const DialogId id :
             std::initializer_list<DialogId>{Dialogs::PopupExit, Dialogs::PopupUpdate, Dialogs::SplashScreenSoc,
                                             Dialogs::PopupRateApp, Dialogs::PopupInviteFriends})
            DialogManager::addRows({{id, [this] { return make<NotingDialog>(notes); }}});
    }

    void startOnTheMap() {
        launch();
        ASSERT_TRUE(kit::stepToFirstScreen());
        closeDialogs();
    }

    static void open(const DialogRequest& dialog) {
        DialogManager::showDialog(dialog);
        step(1500);
    }

    static void closeDialogs() {
        DialogManager::clearQueue();
        step(1500);
        DialogManager::hideCurrentDialogs(true);
        step(1500);
    }

    /// What the dialogs and the level were asked.
    std::string back() {
        input().key(Key::Back);
        stepFrames(2);
        EXPECT_FALSE(app().exiting());
        return std::exchange(notes, {});
    }

    static void setCoinsInSave(int coins) {
        Saves::save(Value::object({{"user", Saves::load("", false)["user"].set("coins", coins)}}));
    }

    std::string notes;
};

TEST_F(Running, TheBackKeyTakesTheFirstRuleThatApplies) {
    startOnTheMap();
    for (bool* busy : {&screenState().changingScreen, &screenState().turnWheel, &tutorialState().isMapTutorial}) {
        open(Dialogs::PopupRateApp);
        *busy = true;
        EXPECT_EQ(back(), "");
        *busy = false;
    }
    GameUtils::deactivateGlobalTouch();
    EXPECT_EQ(back(), "") << "a purchase is under way";
    GameUtils::activateGlobalTouch();
    EXPECT_EQ(back(), "close");
    stage().dispatch(KeyEvent(KeyEvent::KEY_DOWN, Key::Back, "", true));
    EXPECT_EQ(notes, "") << "the key is only being held";
    closeDialogs();

    open(Dialogs::PopupUpdate);
    EXPECT_EQ(back(), "");
    closeDialogs();

    open(Dialogs::SplashScreenSoc);
    EXPECT_EQ(back(), "next");
    EXPECT_EQ(back(), "");
    closeDialogs();
    screenState().changingScreen = false;

    DialogManager::showDialog(Dialogs::PopupRateApp, {.screen = MAIN_SCREEN});
    back();
    EXPECT_TRUE(DialogManager::isVisible(Dialogs::PopupExit));
    EXPECT_FALSE(DialogManager::isQueued(Dialogs::PopupRateApp));
}

TEST_F(Running, InALevelTheBackKeyClosesADialogBeforeItAsksToLeave) {
    startOnTheMap();
    const auto level = make<NotingLevel>(notes);
    screenTable().game = [&](int, ScreenTable::Ready onReady, auto) {
        after(0, onReady);
        return level;
    };
    Display::startLevel(1002);
    step(100);
    EXPECT_EQ(back(), "");
    level->laidOut = true;
    EXPECT_EQ(back(), "exit");
    open(Dialogs::PopupRateApp);
    EXPECT_EQ(back(), "close");
}

TEST_F(Running, TheBackKeyLeavesAMine) {
    startOnTheMap();
    screenTable().hasMine = [] { return true; };
    screenTable().mine = [this](const ScreenTable::Ready& onReady) {
        after(0, onReady);
        return make<NotingMine>(notes);
    };
    Display::switchScreen(MINE_LOCATION);
    step(2000);
    EXPECT_EQ(back(), "leave");
}

TEST_F(Running, AnExitDialogThatIsRefusedFreesTheBackKey) {
    startOnTheMap();
    DialogManager::setScreenRestriction(MIRELWORLD_SCREEN, Dialogs::PopupExit);
    back();
    EXPECT_FALSE(screenState().changingScreen);
}

TEST_F(Running, TheBackgroundStopsEverythingAndTheReturnStartsItAgain) {
    startOnTheMap();
    SleepLocks::disableSleep("test");
    app().setBackground(true);
    EXPECT_TRUE(appState().deactivated);
    EXPECT_FALSE(engine().running() || app().keepsAwake());
    EXPECT_EQ(mixer().volume(), 0);
    servers.forgetCalls();
    step(120'000);
    EXPECT_THAT(servers.names(kit::Service::Ping), IsEmpty());

    app().setBackground(false);
    step(100);
    EXPECT_FALSE(appState().deactivated);
    EXPECT_TRUE(engine().running() && app().keepsAwake());
    EXPECT_EQ(mixer().volume(), 1);
    EXPECT_THAT(servers.names(kit::Service::SaveBackend), Contains("get_timestamp"));
}

TEST_F(Running, AStartGoesOnInTheBackgroundAndRestsAfterwards) {
    for (const bool isOpenedMinimised : {false, true}) {
        restart();
        app().setBackground(isOpenedMinimised);
        launch();
        step(100);
        app().setBackground(true);
        EXPECT_FALSE(appState().deactivated);
        ASSERT_TRUE(kit::stepToHandOver());
        step(5300);
        EXPECT_TRUE(appState().deactivated);
        EXPECT_FALSE(engine().running());
    }
}

TEST_F(Running, ClosingTheWindowWritesTheSavesEvenDuringTheStart) {
    launch();
    ASSERT_TRUE(stepUntil([] { return player().mirel_level() > 0; }, 10'000));
    step(100);
    ASSERT_TRUE(appState().isLoading);
    after(0, [] {
        setCoinsInSave(123);
        app().exit();
    });
    step(1);
    restart();
    ASSERT_TRUE(start());
    EXPECT_EQ(player().coins(), 123);
}

TEST_F(Running, AWinCountsOnceThoughItsBonusWasCutOff) {
    startOnTheMap();
    const int lives = player().life();
    Connection::startLevel(nullptr, {});
    Connection::secureWin(1002, 5000, 2, {BOOSTER_FIREBALL, BOOSTER_FIREBALL, BOOSTER_FIREBALL});
    step(100);
    for (int run = 0; run < 2; ++run) {
        restart();
        kit::launchGame(servers);
        kit::useBlankMap();
        ASSERT_TRUE(kit::stepToFirstScreen());
        EXPECT_EQ(player().mirel_level(), 1003);
        EXPECT_EQ(player().life(), lives);
        EXPECT_EQ(UserLevels::getLevelRecord(1002).value_or(LevelRecord()).win_count, 1);
        EXPECT_EQ(UserLevels::getLevelStars(1002), 2);
        EXPECT_EQ(UserBoosters::getCountById(BOOSTER_FIREBALL), 3);
    }
}

TEST_F(Running, OnlyAnIdlePlayerWithSomebodyToInviteIsAskedTo) {
    startOnTheMap();
    const auto invited = [] { return DialogManager::isVisible(Dialogs::PopupInviteFriends); };
    const auto guest = kit::person("1", "Anna");
    FriendsManager::instance().addFriend(guest);
    EXPECT_FALSE(stepUntil(invited, 70'000)) << "not logged in";
    CurrentNetwork::setNetwork(CurrentNetwork::FBMOBILE);
    FriendsLock::instance().addToLock(guest->hash(), FriendRequest::FRIEND_REQUEST_INVITE);
    EXPECT_FALSE(stepUntil(invited, 70'000)) << "invited before";

    FriendsManager::instance().addFriend(kit::person("2", "Leo"));
    kit::tap({10, 10});
    EXPECT_FALSE(stepUntil(invited, 59'000));
    EXPECT_TRUE(stepUntil(invited, 2000));
    closeDialogs();

    for (const int awayMs : {50'000, 70'000}) {
        app().setBackground(true);
        EXPECT_FALSE(stepUntil(invited, awayMs));
        app().setBackground(false);
        EXPECT_EQ(stepUntil(invited, 100), awayMs > 60'000) << awayMs;
    }
}

TEST_F(Running, ARewardLinkIsKeptAndItsSignatureNeverLogged) {
    const std::string link = "mirel://open?reward=5&sig_reward=s3cr3t";
    restart(kit::withPacks({.backend = Backend::Null, .arguments = {"--auth_key=k3y", link}}));
    launch();
    step(50);
    EXPECT_EQ(connectionState().invokeArguments, link);
    ASSERT_TRUE(kit::stepToHandOver());
    EXPECT_THAT(Log::getLoggerData().log,
                AllOf(HasSubstr("Invoke Params Received"), Not(HasSubstr("s3cr3t")), Not(HasSubstr("k3y"))));

    app().emit(App::INVOKE, Invocation{.arguments = {"mirel://other?x=%zz"}, .fromNotification = true});
    EXPECT_NE(connectionState().invokeArguments, "mirel://other?x=%zz");
}

} // namespace
} // namespace game
