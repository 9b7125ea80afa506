// From a tap on the first world's map into a level, and back.
#include "FirstMapTest.h"
#include "core/events/ApplicationEvents.h"
#include "core/events/EventManager.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "kit/FakeNetwork.h"
#include "maps/common/LevelStars.h"
#include "player/model/Game.h"
#include "shell/MobileNetworkingManager.h"
#include "social/OxaSocApi.h"
#include "social/friends/FriendsHelper.h"
#include "social/friends/FriendsManager.h"
#include "state/SharedManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/Root3d.h"
#include "widgets/panels/MapLock.h"

namespace game {
namespace {

class FirstMapPlaying : public FirstMapTest {
protected:
    static bool opens(DialogId id, double withinMs = 5000) {
        return stepUntil([id] { return DialogManager::isVisible(id); }, withinMs) && Showroom::settle();
    }

    /// Comes back from a win of the player's level, with its dialog open.
    void win() {
        const int level = player().level();
        play(level);
        UserLevels::addLevelWin(level, 1000, 3);
        Connection::endGame(level, 1000, Game::END_GAME_WIN, nullptr, 3);
        step(100);
        Display::leaveLevel();
        ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
        DialogManager::showDialog(Dialogs::PopupLevelWin({.level = level, .score = 1000}));
        step(3000);
    }

    static bool closeDialogsAndSetOff() {
        return stepUntil([] { return DialogManager::hideCurrentDialogs(), !map().touchableMap(); }, 10'000);
    }

    static void allowLogin() {
        services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
                                        "social.graph": [{"ok": {"object": {"id": "77"}}}]})"));
    }

    static void returnByMapButton() {
        kit::tap("BtnMap");
        ASSERT_TRUE(opens(Dialogs::PopupMirelWorld));
        kit::tap("ButtonOk");
        step(5000);
        EXPECT_TRUE(screenState().isMirelWorld() && Display::isMapReady());
    }

    static bool standsBy(int level) { return (avatar().bounds().center() - button(level).position()).length() < 160; }
};

TEST_F(FirstMapPlaying, ADoubleTapThatLeadsToTheMapOpensNoLevelThere) {
    arriveOnLevel(17);
    Display::switchScreen(MAIN_SCREEN);
    ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
    kit::tap(onScreen(17));
    EXPECT_FALSE(opens(Dialogs::PopupLevelStart, 300));
    kit::tap(onScreen(17));
    EXPECT_TRUE(opens(Dialogs::PopupLevelStart, 300));
}

TEST_F(FirstMapPlaying, OnlyASteadyTapOnAnOpenLevelOpensItsStart) {
    arriveOnLevel(17);
    const auto tapMoving = [](int level, double way) {
        kit::drag(onScreen(level), onScreen(level) + Point{way, 0});
        Showroom::settle();
        const DialogId opened = openDialog();
        dismissDialogs();
        return opened;
    };
    EXPECT_EQ(tapMoving(17, 31), DialogId());
    EXPECT_EQ(tapMoving(18, 0), DialogId());
    EXPECT_EQ(tapMoving(17, 30), Dialogs::PopupLevelStart);
    EXPECT_EQ(tapMoving(15, 0), Dialogs::PopupLevelStartBoss);

    pinchOn(onScreen(17));
    EXPECT_FALSE(DialogManager::isDialogs());

    map().timeoutLockMap();
    EXPECT_EQ(tapMoving(17, 0), DialogId());
    step(Map::LOCK_MS);
    EXPECT_EQ(tapMoving(17, 0), Dialogs::PopupLevelStart);
}

TEST_F(FirstMapPlaying, ALevelIsPlayedThroughTapsAndTheAvatarWalksOnToTheNext) {
    arriveOnLevel(2);
    kit::tap(onScreen(2));
    ASSERT_TRUE(opens(Dialogs::PopupLevelStart));
    kit::tap("BtnPlay");
    ASSERT_TRUE(stepUntil(inLevel, 10'000));
    for (settle(); inLevel() && !DialogManager::isDialogs();)
        makeMove();
    ASSERT_TRUE(opens(Dialogs::PopupLevelWin, 120'000));
    ASSERT_EQ(screenState().screen, MAIN_SCREEN);
    step(5000);
    EXPECT_TRUE(standsBy(2));
    EXPECT_FALSE(button(2).stars());

    ASSERT_TRUE(closeDialogsAndSetOff());
    step(1100);
    EXPECT_TRUE(standsBy(3));
    EXPECT_TRUE(button(2).stars());
    EXPECT_TRUE(map().touchableMap());
    step(2500);
    EXPECT_FALSE(DialogManager::isDialogs());
    EXPECT_TRUE(opens(Dialogs::PopupLevelStart, 1000));
}

TEST_F(FirstMapPlaying, ForANewUserTheSecondMapBeginsWithAWalk) {
    arriveAt(1008);
    OxaSocApi::init(Value::object({{"user_is_new", "1"}}));
    visit(9);
    Display::switchScreen(MAIN_SCREEN);
    ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
    EXPECT_TRUE(standsBy(8));
    DialogManager::showDialog(Dialogs::PopupMirelWorld);
    step(2000);
    ASSERT_TRUE(closeDialogsAndSetOff());
    step(1100);
    EXPECT_TRUE(standsBy(9));
}

TEST_F(FirstMapPlaying, FriendsWhoArriveDuringAWalkDoNotStopIt) {
    arriveOnLevel(11);
    for (const auto& [id, level] : {std::pair{"a", 12}, {"b", 12}, {"c", 12}, {"far", 100}}) {
        const Ref<SocApiUser> person = kit::person(id);
        person->level = level;
        FriendsManager::instance().addAppFriend(person);
    }
    win();
    EventManager::dispatch(Event(FriendsHelper::LEVELS_CHANGED));
    ASSERT_TRUE(closeDialogsAndSetOff());
    step(500);
    EventManager::dispatch(Event(FriendsHelper::LEVELS_CHANGED));
    step(600);
    EXPECT_TRUE(standsBy(12));
    EXPECT_TRUE(map().touchableMap());
    const Sprite& friends = kit::node<Sprite>("friends", &map());
    ASSERT_EQ(friends.count(), 3);
    EXPECT_EQ(friends.at(0)->y(), button(15).y() + 15);
    EXPECT_TRUE(opens(Dialogs::PopupLevelStart));
}

TEST_F(FirstMapPlaying, OnTheLastLevelTheAvatarStandsAndNothingOpensByItself) {
    arriveOnLevel(239);
    win();
    dismissDialogs();
    step(6000);
    EXPECT_TRUE(standsBy(240));
    EXPECT_TRUE(button(239).stars());
    EXPECT_FALSE(DialogManager::isDialogs());
}

TEST_F(FirstMapPlaying, WithoutAMineTheSeventhLevelIsNoDeadEnd) {
    arriveOnLevel(6);
    win();
    dismissDialogs();
    step(1500);
    EXPECT_FALSE(MapLock::byTutorial());
    kit::tap(onScreen(7));
    EXPECT_TRUE(opens(Dialogs::PopupLevelStart, 500));
}

TEST_F(FirstMapPlaying, ABeginnerGoesStraightIntoTheFirstLevel) {
    arriveAt(1008);
    Display::switchScreen(MAIN_SCREEN);
    ASSERT_TRUE(stepUntil(inLevel, 10'000));
    EXPECT_EQ(game().levelParams()->id(), 1);
}

TEST_F(FirstMapPlaying, WhomALoginAfterALossStrandsHereIsInvitedBack) {
    allowLogin();
    arriveAt(1008, Value::object({{"level", 5}}));
    SharedManager::setSetting(SharedManager::KEY_COOKIES,
                              std::string(SharedManager::KEY_VISIT_MIRELWORLD) + OxaSocApi::FBMOBILE, 1);
    kit::FakeNetwork::install("77");
    play(1008);
    DialogManager::showDialog(Dialogs::PopupLevelLoss({.quit = Display::leaveLevel}));
    ASSERT_TRUE(opens(Dialogs::PopupLevelLoss));
    kit::tap("BtnEnterBlue");
    ASSERT_TRUE(stepUntil([] { return Display::mainMap() && Display::isMapReady(); }, 30'000));
    ASSERT_TRUE(opens(Dialogs::PopupMirelWorld)) << "and no greeting before it";
    ASSERT_EQ(screenState().screen, MAIN_SCREEN);
    DialogManager::hideCurrentDialogs();
    step(6000);
    EXPECT_EQ(openDialog(), DialogId()) << "nobody has asked for a level";
    returnByMapButton();
    EXPECT_EQ(player().mirel_level(), 1008);
}

TEST_F(FirstMapPlaying, WhoLogsInHereIsGreetedOnThisMap) {
    allowLogin();
    arriveAt(1013);
    visit(60);
    kit::FakeNetwork::install("77");
    MobileNetworkingManager::connectToSocialWeb();
    EXPECT_TRUE(opens(Dialogs::PopupDailyBonus));
    EXPECT_TRUE(OxaSocApi::isFb() && Display::mainMap());
}

TEST_F(FirstMapPlaying, FriendsWhoArriveWithALoginWearTheirCrowns) {
    servers.backend().gameServer.on("auth", [](backend::Command& command) {
        command.reply.set("friends_level", parseJson(R"([{"user_id": "1", "level": 59, "mirel_level": 1001}])"));
        command.reply.set("vip_friends", parseJson(R"([{"user_id": "1"}])"));
    });
    allowLogin();
    arriveOnLevel(60);
    kit::FakeNetwork::install("77", {kit::person("1")});
    MobileNetworkingManager::connectToSocialWeb();
    ASSERT_TRUE(stepUntil([] { return !MobileNetworkingManager::isSwitching(); }, 10'000));
    EXPECT_TRUE(kit::findNode("Vip", &kit::node("friends", &map())));
}

TEST_F(FirstMapPlaying, ALoginThatEndsBeforeTheMapIsThereDoesNotUnlockIt) {
    allowLogin();
    arriveAt(1008);
    kit::FakeNetwork::install("77");
    MobileNetworkingManager::connectToSocialWeb();
    Display::switchScreen(MAIN_SCREEN);
    ASSERT_TRUE(stepUntil([] { return !MobileNetworkingManager::isSwitching(); }, 10'000));
    ASSERT_FALSE(Display::isMapReady());
    EXPECT_FALSE(Root3d::instance().touchable());
    ASSERT_TRUE(stepUntil(Display::isMapReady, 10'000));
    EXPECT_TRUE(Root3d::instance().touchable());
}

TEST_F(FirstMapPlaying, ALogoutHereShowsTheGuestTheirOwnLevelAndTheWayBack) {
    allowLogin();
    arriveAt(1008);
    kit::FakeNetwork::install("77");
    MobileNetworkingManager::connectToSocialWeb();
    step(5000);
    dismissDialogs();
    visit(60);
    step(1000);
    dismissDialogs();
    ASSERT_FALSE(kit::reachable(&kit::node("BtnMap")));

    MobileNetworkingManager::connectToSocialWeb();
    step(5000);
    ASSERT_TRUE(OxaSocApi::isNO() && player().level() == 1);
    EXPECT_TRUE((Rect{0, 0, 1080, 1920}).contains(onScreen(1)));
    kit::tap(onScreen(1));
    ASSERT_TRUE(stepUntil(inLevel, 10'000));
    Display::leaveLevel();
    ASSERT_TRUE(opens(Dialogs::PopupMirelWorld));
    DialogManager::hideCurrentDialogs();
    step(1000);
    returnByMapButton();
}

TEST_F(FirstMapPlaying, WhoClosesTheInvitationIsAskedAgainUntilThePortalIsInReach) {
    const auto isInvitedAfterALevel = [this] {
        play(player().level());
        Display::leaveLevel();
        const bool invited = opens(Dialogs::PopupMirelWorld);
        EXPECT_EQ(screenState().screen, MAIN_SCREEN);
        dismissDialogs();
        return invited;
    };
    arriveAt(1008);
    screenState().needShowMainScreen = true;
    EXPECT_TRUE(isInvitedAfterALevel());
    EXPECT_TRUE(isInvitedAfterALevel());

    // A win is celebrated first.
    Showroom::changeUser({{"level", 2}});
    play(2);
    for (settle(); inLevel() && !DialogManager::isDialogs();)
        makeMove();
    ASSERT_TRUE(stepUntil([] { return Display::mainMap() && DialogManager::isDialogs(); }, 120'000));
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelWin);
    EXPECT_TRUE(DialogManager::isQueued(Dialogs::PopupMirelWorld));
    dismissDialogs();

    Showroom::changeUser({{"level", 45}});
    EXPECT_TRUE(isInvitedAfterALevel());
    Showroom::changeUser({{"level", 46}});
    EXPECT_FALSE(isInvitedAfterALevel());
}

TEST_F(FirstMapPlaying, AChangeOfNetworkCallsAWaitingWalkOff) {
    allowLogin();
    arriveOnLevel(11);
    win();
    screenState().lastLevelClicked = 3;
    kit::FakeNetwork::install("77");
    MobileNetworkingManager::connectToSocialWeb();
    step(5000);
    ASSERT_TRUE(OxaSocApi::isFb());
    EXPECT_EQ(screenState().lastLevelClicked, NO_LEVEL);
    EXPECT_TRUE(standsBy(player().level()));
    EXPECT_TRUE(map().touchableMap());
}

TEST_F(FirstMapPlaying, AChangeOfNetworkDuringTheWalkLeavesNothingLocked) {
    arriveOnLevel(11);
    win();
    ASSERT_TRUE(closeDialogsAndSetOff());
    step(300);
    EventManager::dispatch(ApplicationEvents(ApplicationEvents::SOCIAL_NETWORK_CHANGED));
    EXPECT_TRUE(standsBy(12));
    EXPECT_TRUE(map().touchableMap());
    EXPECT_TRUE(kit::reachable(&kit::node("BtnMail")));
}

} // namespace
} // namespace game
