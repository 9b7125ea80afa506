// The ways out of a level's dialogs and back: the whole program with its real maps, shops and the practice network.
#include "core/sound/MSound.h"
#include "engine/input/Input.h"
#include "engine/sound/Mixer.h"
#include "engine/sound/Sound.h"
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "match3/turn/FruitGame.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Showroom.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"
#include "widgets/level/LevelFacts.h"

namespace game {
namespace {

using testing::Contains;

constexpr const char* YES = "MessageCard/BtnYes";
constexpr const char* CLOSE = "BtnCloseViolet";
constexpr const char* LOG_IN = "BtnEnterBlue";

/// Swapping (1, 1) and (1, 0) matches three red pieces; the bottom row keeps a move.
constexpr const char* BOARD = "r g r y b\n"
                              "b r y w g\n"
                              "w y b g w\n"
                              "g w y b v\n"
                              "v v w v y";
constexpr const char* WON = R"({"moveLimit": 1, "victory": {"1": 3}})";
constexpr const char* LOST = R"({"moveLimit": 1})";
constexpr const char* BOSS_WON = R"({"moveLimit": 1, "gameType": "boss", "bossHitPoints": 3, "victory": {"1": 1}})";
constexpr const char* BOSS_LOST = R"({"moveLimit": 1, "gameType": "boss", "bossHitPoints": 999})";

class Detours : public kit::ScreenTest {
protected:
    void arriveAt(int level, int coins = 100) {
        const Value user = Value::object({{"mirel_level", level}, {"coins", coins}, {"isSplashShowed", true}});
        kit::launchGame(servers, {.user = user, .options = {.practice = true}});
        ASSERT_TRUE(kit::stepToFirstScreen());
        wait();
        closeAll();
    }
    void openStart(int level) {
        DialogManager::showDialog(LevelFacts::startDialog(level));
        wait();
    }
    /// Plays the player's level with these keys, to the dialog that ends it.
    void finish(std::string_view keys) {
        play(BOARD, keys, player().mirel_level());
        swap({1, 1}, {1, 0});
        wait();
        if (inLevel())
            touch(CLOSE); // the offer to go on
    }

    /// From the dialog of a lost level, on a slow line, to the map that is there before the login ends.
    void leaveDuringLogin() {
        touch(LOG_IN);
        servers.setLatency(2000);
        kit::tap(YES);
        step(500);
        ASSERT_TRUE(MobileNetworkingManager::isSwitching());
        input().key(Key::Back);
        ASSERT_TRUE(stepUntil([] { return Display::isMapReady(); }, 10'000));
        ASSERT_TRUE(MobileNetworkingManager::isSwitching());
    }
    static void awaitLogin() {
        EXPECT_TRUE(stepUntil([] { return !MobileNetworkingManager::isSwitching(); }, 60'000));
        wait();
    }

    static void wait() {
        step(2500);
        EXPECT_TRUE(stepUntil([] { return !BackLoading::checkBackLoading() || kit::findNode(YES); }, 60'000));
        Showroom::settle();
    }
    static void touch(const std::string& path) {
        DisplayObject* root = path.starts_with("MessageCard") ? nullptr : DialogManager::currentDialog();
        EXPECT_TRUE(Showroom::tap(kit::node(path, root))) << path << " in " << openDialog().toString();
        wait();
    }
    /// Answers with the names of those that came.
    static std::vector<std::string> closeAll() {
        std::vector<std::string> names;
        while (openDialog() && names.size() < 10) {
            names.push_back(openDialog().toString());
            touch(CLOSE);
        }
        return names;
    }
    static DialogId openDialog() { return DialogManager::currentDialogClass(); }
};

TEST_F(Detours, WithoutLivesTheStartDialogComesBackWithThoseThatWereBought) {
    arriveAt(1013);
    Showroom::changeUser({{"life", 0}});
    openStart(1013);
    touch("BtnPlay");
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    touch("Btn1Green_1");
    ASSERT_EQ(openDialog(), Dialogs::PopupLevelStart);
    touch("BtnPlay");
    EXPECT_TRUE(inLevel());
    EXPECT_EQ(player().life(), player().max_life() - 1);
}

TEST_F(Detours, TheMapHasItsOwnMusicAgainHoweverTheLevelEnded) {
    const auto musicSoon = [] {
        step(8000); // the fades and every effect are over
        std::string track;
        for (const Mixer::Started& started : mixer().log())
            if (started.repeats > 1)
                track = started.sound->name();
        return mixer().channelCount() > 0 ? track : "silent";
    };
    arriveAt(1013);
    finish(LOST);
    closeAll();
    EXPECT_EQ(musicSoon(), MSound::MUSIC_LOBBY) << "lost";

    play(BOARD, LOST, 1013);
    step(5000);
    game().exitGame();
    wait();
    EXPECT_EQ(musicSoon(), MSound::MUSIC_LOBBY) << "left";

    play(BOARD, WON, 1013);
    step(5000);
    swap({1, 1}, {1, 0});
    ASSERT_TRUE(stepUntil([] { return openDialog() == Dialogs::PopupLevelWin; }, 60'000));
    wait();
    closeAll();
    EXPECT_EQ(musicSoon(), MSound::MUSIC_LOBBY) << "won";
}

TEST_F(Detours, CoinsFromTheStoreBuyThePowerThatWasChosenBeforeABossAndAfterLosingToHim) {
    arriveAt(1045, 4);
    const auto chooseAndPay = [] {
        touch("BtnStartGreenBoss");
        ASSERT_EQ(openDialog(), Dialogs::PopupBuyCoins);
        touch("ItemCoinsPack1/Btn");
        touch(YES);
        wait();
        if (openDialog() == Dialogs::PopupCoinsReceived)
            DialogManager::hideCurrentDialogs();
        wait();
        wait();
        ASSERT_TRUE(inLevel());
        EXPECT_FALSE(openDialog()) << openDialog().toString();
        EXPECT_EQ(UserBoosters::getCurrentBoostToBossDamage(), 3);
        EXPECT_EQ(player().coins(), 0);
    };
    openStart(1045);
    chooseAndPay();
    EXPECT_EQ(player().life(), 4);

    game().gameLose();
    Showroom::changeUser({{"coins", 4}});
    wait();
    chooseAndPay();
    EXPECT_EQ(player().life(), 3);
}

TEST_F(Detours, EveryDialogWithFriendsComesBackFromInvitingThem) {
    arriveAt(1029);
    touch("BtnSocial");
    touch(YES);
    closeAll();
    const auto inviteFrom = [](DialogId dialog) {
        ASSERT_EQ(openDialog(), dialog);
        touch("BtnInviteGreen");
        ASSERT_EQ(openDialog(), Dialogs::PopupInviteFriends);
        step(10'000); // longer than a lost level waits without a dialog
        touch(CLOSE);
        ASSERT_EQ(openDialog(), dialog);
    };
    openStart(1029);
    inviteFrom(Dialogs::PopupLevelStart);
    closeAll();
    finish(LOST);
    inviteFrom(Dialogs::PopupLevelLoss);
    closeAll();
    finish(WON);
    inviteFrom(Dialogs::PopupLevelWin);
    closeAll();

    finish(BOSS_LOST);
    inviteFrom(Dialogs::PopupLevelLossBoss);
    closeAll();
    finish(BOSS_WON);
    inviteFrom(Dialogs::PopupLevelWinBoss);
    EXPECT_THAT(closeAll(), Contains("PopupFinishLocation").Times(1));
}

struct Login {
    const char* name;
    int level;
    const char* keys;
    const char* button;
    const char* follows;
};
class LoginAfterAWin : public Detours, public testing::WithParamInterface<Login> {};

TEST_P(LoginAfterAWin, LosesNeitherTheWinNorWhatFollowsIt) {
    const Login& login = GetParam();
    arriveAt(login.level);
    finish(login.keys);
    touch(login.button);
    touch(YES);
    ASSERT_TRUE(CurrentNetwork::isFb());
    EXPECT_EQ(player().mirel_level(), login.level + 1);
    wait();
    EXPECT_THAT(closeAll(), Contains(login.follows).Times(1));
    EXPECT_TRUE(kit::reachable(&kit::node(std::to_string(login.level + 1))));
}

INSTANTIATE_TEST_SUITE_P(Detours, LoginAfterAWin,
                         testing::Values(Login{"Share", 1004, WON, "BtnTell", "PopupWinBooster"},
                                         Login{"Panel", 1004, WON, LOG_IN, "PopupWinBooster"},
                                         Login{"BossShare", 1030, BOSS_WON, "BtnTell", "PopupFinishLocation"},
                                         Login{"BossPanel", 1030, BOSS_WON, LOG_IN, "PopupFinishLocation"}),
                         [](const auto& row) { return row.param.name; });

TEST_F(Detours, ALoginOverALostLevelLeavesItForTheFirstWorld) {
    arriveAt(1013);
    finish(LOST);
    touch(LOG_IN);
    touch("MessageCard/BtnNo");
    ASSERT_EQ(openDialog(), Dialogs::PopupLevelLoss);
    touch(LOG_IN);
    touch(YES);
    wait();
    EXPECT_TRUE(CurrentNetwork::isFb());
    EXPECT_TRUE(Display::mainMap() && !inLevel());
    EXPECT_EQ(player().mirel_level(), 1013);
    EXPECT_EQ(player().life(), 4);
}

TEST_F(Detours, WhoLeavesTheLevelDuringTheLoginGetsTheGameBackOnlyAtItsEnd) {
    arriveAt(1013);
    finish(LOST);
    leaveDuringLogin();
    while (MobileNetworkingManager::isSwitching()) {
        ASSERT_FALSE(Root3d::instance().touchable()) << "the save that is there may be given up";
        step(100);
    }
    wait();
    EXPECT_TRUE(Root3d::instance().touchable() && CurrentNetwork::isFb());
    EXPECT_FALSE(BackLoading::checkBackLoading());
    EXPECT_EQ(openDialog(), Dialogs::PopupDailyBonus) << "not taken for greeted already";
}

/// What the account into which a login leads has in its `user`.
struct Account {
    const char* name;
    const char* field;
    Value value;
};
class LoginThatFails : public Detours, public testing::WithParamInterface<Account> {};

TEST_P(LoginThatFails, BringsWhoLeavesTheLevelMeanwhileToTheirOwnMap) {
    const auto toggleLogin = [] {
        MobileNetworkingManager::connectToSocialWeb();
        wait();
        if (kit::findNode(YES))
            touch(YES);
        closeAll();
    };
    arriveAt(1013);
    toggleLogin();
    toggleLogin();
    Value account = Saves::load(CurrentNetwork::FBMOBILE, false)["user"];
    Saves::save(Value::object({{"user", account.set(GetParam().field, GetParam().value)}}), CurrentNetwork::FBMOBILE);
    Showroom::changeUser({{"mirel_level", 1029}});
    finish(LOST);
    servers.fail(kit::Service::GameServer, kit::Fault::ServerError);
    leaveDuringLogin();
    EXPECT_FALSE(kit::findNode("1029"));
    awaitLogin();
    EXPECT_NE(openDialog(), Dialogs::SplashScreenSoc) << "its only button starts the first level";
    EXPECT_FALSE(inLevel());
    closeAll();
    EXPECT_TRUE(!CurrentNetwork::isFb() && kit::reachable(&kit::node("1029")));
}

INSTANTIATE_TEST_SUITE_P(Detours, LoginThatFails,
                         testing::Values(Account{"Advanced", "mirel_level", 1013},
                                         Account{"BeforeTheFirstLevel", "mirel_level", 1001},
                                         Account{"New", "uid_fb", "8000"}), // what lies there is somebody else's
                         [](const auto& row) { return row.param.name; });

TEST_F(Detours, ANewPlayerSeesTheComicOnTheMapThatFollowsTheLogin) {
    arriveAt(1013);
    finish(LOST);
    const Value other = Value::object({{"uid_fb", "8000"}, {"level", 1}, {"mirel_level", 1013}, {"coins", 1}});
    Saves::save(Value::object({{"user", other}}), CurrentNetwork::FBMOBILE);
    leaveDuringLogin();
    step(500);
    ASSERT_TRUE(MobileNetworkingManager::isSwitching());
    EXPECT_NE(openDialog(), Dialogs::SplashScreenSoc);
    awaitLogin();
    EXPECT_EQ(openDialog(), Dialogs::SplashScreenSoc);
}

TEST_F(Detours, NoFirstLevelOfTheFirstWorldBeginsDuringALogin) {
    arriveAt(1013);
    Showroom::changeUser({{"level", 50}});
    Display::switchScreen(MAIN_SCREEN);
    wait();
    closeAll();
    finish(LOST);
    const Value newcomer = Value::object({{"level", 1}, {"mirel_level", 1013}, {"coins", 1}, {"isSplashShowed", true}});
    Saves::save(Value::object({{"user", newcomer}}), CurrentNetwork::FBMOBILE);
    leaveDuringLogin();
    awaitLogin();
    EXPECT_TRUE(Display::mainMap() && !inLevel());
    EXPECT_EQ(player().level(), 1);
}

} // namespace
} // namespace game
