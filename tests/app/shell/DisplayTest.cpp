#include "shell/Display.h"

#include "core/net/NetworkChecker.h"
#include "kit/FakeNetwork.h"
#include "kit/GameTest.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/model/UserLevels.h"
#include "shell/LevelFollowUp.h"
#include "shell/windows/StartWindowsManager.h"
#include "showroom/Showroom.h"
#include "social/friends/FriendsManager.h"
#include "state/CurrentNetwork.h"
#include "state/PlaySeries.h"
#include "state/SharedManager.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"

namespace game {
namespace {

using testing::ElementsAre;

struct BlankLevel : Sprite, GameScreenFace {
    bool ready() const override { return true; }
    void exitClickHandler() override {}
    void onDeactivate() override {}
};

struct BlankMine : Sprite, MineFace {
    void meGo(int) override {}
    void hideMineLocation() override {}
};

/// Opens at once, and shows nothing.
struct BlankDialog : TesselBaseDialog {
    BlankDialog() : TesselBaseDialog({.pack = "Blank", .animated = false}) { loadComplete = true; }
};

class Screens : public kit::GameTest {
protected:
    void playAt(int level) {
        kit::launchGame(servers, {.user = Value::object({{"mirel_level", level}, {"level", 2}})});
        kit::useBlankMap();
        screenTable().game = [](int, const ScreenTable::Ready& onReady, const ScreenTable::Ready&) {
            const auto screen = make<BlankLevel>();
            after(10, onReady, screen);
            return screen;
        };
        ASSERT_TRUE(kit::stepToHandOver());
        for (const DialogId id : std::initializer_list<DialogId>{
                 Dialogs::PopupStarterPack, Dialogs::PopupLevelWin, Dialogs::PopupLevelWinBoss, Dialogs::PopupFBLogin,
                 Dialogs::PopupBeatRecord, Dialogs::PopupBeatFriendProgress, Dialogs::PopupMail, Dialogs::PopupShop})
            DialogManager::addRows({{id, [] { return make<BlankDialog>(); }}});
        ASSERT_TRUE(kit::stepToFirstScreen());
    }

    /// Closes one after the other.
    static std::vector<std::string_view> dialogs() {
        std::vector<std::string_view> names;
        for (step(100); DialogManager::isDialogs(); step(100)) {
            names.push_back(DialogManager::currentDialogClass().name);
            DialogManager::hideCurrentDialogs();
        }
        return names;
    }
    static void expectSettledOn(int screen) {
        step(2000);
        EXPECT_EQ(screenState().screen, screen);
        EXPECT_EQ(DialogManager::currentScreen(), screen);
        EXPECT_FALSE(screenState().changingScreen);
        EXPECT_TRUE(Root3d::instance().touchable());
    }
};

TEST_F(Screens, GreetThePlayerOnceAndShowTheWinWhenTheMapIsBack) {
    playAt(1010);
    EXPECT_THAT(dialogs(), ElementsAre("PopupStarterPack"));

    Display::startLevel(1010);
    expectSettledOn(GAME_SCREEN);
    EXPECT_FALSE(Display::mirelWorld() || Display::screenMap());
    EXPECT_FALSE(NetworkChecker::autoCheck());
    DialogManager::showDialog(Dialogs::PopupMail);
    EXPECT_THAT(dialogs(), ElementsAre());

    playSeries().seriesWins = 3;
    Display::leaveLevel();
    EXPECT_FALSE(Display::screenGame());
    Display::whenMapReady([] { LevelFollowUp::levelWin("move", 1010, 100, false); });
    expectSettledOn(MIRELWORLD_SCREEN);
    EXPECT_THAT(dialogs(), ElementsAre("PopupLevelWin"));
    EXPECT_TRUE(DialogManager::isQueued(Dialogs::PopupFBLogin, MAIN_SCREEN));
    EXPECT_FALSE(BackLoading::checkBackLoading());

    Display::startLevel(1010);
    expectSettledOn(GAME_SCREEN);
    EXPECT_FALSE(DialogManager::isQueued(Dialogs::PopupFBLogin, MAIN_SCREEN)) << "a level empties all queues";
}

TEST_F(Screens, GoBackToTheMapWhenALevelCannotBeBuilt) {
    playAt(1005);
    screenTable().game = [](int, auto, auto) -> ScreenRef<GameScreenFace> { throw Error("no layout"); };
    Display::startLevel(1005);
    expectSettledOn(MIRELWORLD_SCREEN);
    EXPECT_TRUE(Display::levelFailedToStart());
    EXPECT_FALSE(BackLoading::checkBackLoading());
}

TEST_F(Screens, EndOnTheLastOfSeveralSwitchesAndRefuseAMineThatIsNotThere) {
    playAt(1005);
    Display::startLevel(1005);
    Display::switchScreen(MIRELWORLD_SCREEN);
    Display::switchScreen(MINE_LOCATION);
    expectSettledOn(MIRELWORLD_SCREEN);
    EXPECT_FALSE(Display::screenGame());
}

TEST_F(Screens, LeadFromALevelBackToItsMineOrElseToTheMainMap) {
    playAt(1005);
    bool exists = true;
    screenTable().hasMine = [&] { return exists; };
    screenTable().mainMap = screenTable().mirelWorld;
    screenTable().mine = [](const ScreenTable::Ready& onReady) {
        const auto mine = make<BlankMine>();
        after(10, onReady, mine);
        return mine;
    };
    Display::switchScreen(MINE_LOCATION);
    expectSettledOn(MINE_LOCATION);
    for (const int back : {MINE_LOCATION, MAIN_SCREEN}) {
        Display::startLevel(10000);
        expectSettledOn(GAME_SCREEN);
        exists = back == MINE_LOCATION;
        Display::leaveLevel();
        expectSettledOn(back);
        EXPECT_FALSE(BackLoading::checkBackLoading());
    }
}

TEST_F(Screens, GreetAgainOnlyOnAnotherNetworkAndNeverOfferAStarterPackTwice) {
    playAt(1010);
    const auto revisit = [](const char* network) {
        CurrentNetwork::setNetwork(network);
        SharedManager::setSetting(SharedManager::KEY_COOKIES, concat(SharedManager::KEY_VISIT_MIRELWORLD, network), 1);
        Display::switchScreen(MIRELWORLD_SCREEN);
        expectSettledOn(MIRELWORLD_SCREEN);
        return dialogs();
    };
    dialogs();
    EXPECT_THAT(revisit("no"), ElementsAre());
    EXPECT_THAT(revisit("adv"), ElementsAre("PopupStarterPack"));
    UserBoosters::addToBooster(ShopListItems::STARTER_PACK_2_ID, 1);
    UserBoosters::addToBooster(ShopListItems::STARTER_PACK_2_ID, -1);
    EXPECT_THAT(revisit("no"), ElementsAre());
}

TEST_F(Screens, FollowAWinWithTheOvertakenFriendAndForgetTheRecord) {
    playAt(1012);
    dialogs();
    const auto overtaken = kit::person("1");
    overtaken->mirel_level = 1011;
    FriendsManager::instance().addAppFriend(overtaken);
    const auto entry = [](const char* id, int score) { return Value::object({{"user_id", id}, {"score", score}}); };
    FriendsManager::instance().setTopScoresByLevel(1011,
                                                   Value::list({entry("1", 90), entry("2", 100), entry("3", 80)}));
    EXPECT_EQ(BeatenFriends::hasBeatedFriendsArr(1011, 90).size(), 0u);
    EXPECT_EQ(BeatenFriends::hasBeatedFriendsArr(1011, 100).at(1).userID, "3");

    UserLevels::addLevelWin(1011, 100, 1);
    LevelFollowUp::beatRecordOrProgress(1011, 100);
    LevelFollowUp::levelWin("move", 1011, 100, false);
    for (const DialogId winDialog : {Dialogs::PopupLevelWinBoss, Dialogs::PopupLevelWin, Dialogs::PopupLevelWin})
        LevelFollowUp::showSocialFollowUp(winDialog, 1011, 100);
    EXPECT_THAT(dialogs(), ElementsAre("PopupLevelWin", "PopupBeatFriendProgress"));

    LevelFollowUp::beatRecordOrProgress(1011, 100); // its dialog never opens
    UserLevels::addLevelWin(1011, 80, 1);
    LevelFollowUp::beatRecordOrProgress(1011, 80);
    LevelFollowUp::showSocialFollowUp(Dialogs::PopupLevelWin, 1011, 80);
    EXPECT_THAT(dialogs(), ElementsAre());
}

TEST_F(Screens, TellOfFriendsFromThreeDifferentLevelsOn) {
    playAt(1005);
    dialogs();
    const auto overtaken = kit::person("1");
    FriendsManager::instance().addAppFriend(overtaken);
    const auto follows = [&](int reached, int won, void (*report)(int won)) {
        overtaken->mirel_level = won;
        player().setMirelLevel(reached);
        UserLevels::setLevels(nullptr);
        UserLevels::addLevelWin(won, 100, 1);
        report(won);
        dialogs();
        LevelFollowUp::showSocialFollowUp(Dialogs::PopupLevelWin, won, 100);
        return dialogs();
    };
    const auto win = [](int level) { LevelFollowUp::beatRecordOrProgress(level, 100); };
    const auto comeBack = [](int level) { LevelFollowUp::levelWin("move", level, 100, false); };
    EXPECT_THAT(follows(1010, 1009, win), ElementsAre());
    EXPECT_THAT(follows(1011, 1009, win), ElementsAre("PopupBeatFriendProgress"));
    EXPECT_THAT(follows(1009, 1009, comeBack), ElementsAre());
    EXPECT_THAT(follows(1009, 1010, comeBack), ElementsAre("PopupBeatFriendProgress"));

    const auto beaten = [](const char* id) { return Value::object({{"user_id", id}, {"score", 90}}); };
    FriendsManager::instance().setTopScoresByLevel(1009, Value::list({beaten("1"), beaten("2")}));
    EXPECT_THAT(follows(1009, 1009, win), ElementsAre());
    EXPECT_THAT(follows(1010, 1009, win), ElementsAre("PopupBeatRecord"));
}

TEST_F(Screens, ScheduleWindowsByPriorityAndByTheirDelay) {
    playAt(1005);
    StartWindowsManager& windows = StartWindowsManager::instance();
    windows.addWindowsOnStartGame(Value::list({Value::object({{"name", "PopupInviteFriends"}, {"expire", 1}})}));
    EXPECT_THAT(windows.onStart.names(), ElementsAre("PopupCrosspromo", "PopupFbSale", "PopupFbSaleCoins",
                                                     "PopupStarterPack", "PopupInviteFriends"));
    windows.showWindowsOnStartGame();
    EXPECT_THAT(dialogs(), ElementsAre());

    const auto offer = [&](const char* name) {
        windows.addToShow(name, StartWindowsManager::DELAY_DAYLY);
        windows.clearQueueWindows();
        return dialogs().size();
    };
    EXPECT_EQ(offer("ShopDialog"), 1u);
    EXPECT_EQ(offer("ShopDialog"), 0u);
    setWallClock(wallMs() + 86'400'000);
    EXPECT_EQ(offer("ShopDialog"), 1u);
    EXPECT_EQ(offer("MailDialog"), 0u) << "two in a run are enough";
}

TEST_F(Screens, OpenTheNextWindowAfterTheLastWasClosedAndTheRandomOnesInTurn) {
    playAt(1005);
    dialogs();
    Showroom::changeUser({{"level", 3}});
    StartWindowsManager& windows = StartWindowsManager::instance();
    windows.setShown("WheelDialog");
    windows.addToShow("WheelDialog", StartWindowsManager::DELAY_ONCE);
    for (const char* name : {"MailDialog", "ShopDialog", "MailDialog"})
        windows.addToShow(name);
    EXPECT_THAT(dialogs(), ElementsAre("PopupMail"));
    windows.closeWindow("MailDialog");
    EXPECT_THAT(dialogs(), ElementsAre("PopupShop"));
    windows.closeWindow("ShopDialog");
    EXPECT_THAT(dialogs(), ElementsAre()) << "two in a run are enough";

    for (const char* name : {"MailDialog", "ShopDialog", "PopupInviteFriends"})
        windows.addToRandomOnMap(name);
    const auto next = [&] {
        windows.showRandomWindow();
        return dialogs();
    };
    const auto first = next(), second = next();
    EXPECT_NE(first, second) << "nobody is left to invite";
    EXPECT_EQ(next(), first);
    windows.isDialogActive = true;
    EXPECT_THAT(next(), ElementsAre());
}

} // namespace
} // namespace game
