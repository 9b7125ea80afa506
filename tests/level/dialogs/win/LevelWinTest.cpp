/*
 * Checks the dialog of a won level, its counterpart for a mine and the one for a new booster. They
 * share one pattern: a test sets up the player, the friends and perhaps a beaten record, opens the
 * dialog, and then looks at the posts it made or at the dialogs that follow once it is closed.
 * What follows depends on the furthest level the player has reached, on the cohort and on the
 * tutorial, so these are set before the dialog opens.
 */
#include "WinTest.h"
#include "device/notifications/LocalPushManager.h"
#include "kit/Game.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserLevels.h"
#include "rules/LevelParams.h"
#include "shell/Display.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/FriendDialogs.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

class LevelWin : public WinTest {
protected:
    void open(int level = 1017, int score = 100) { show(Dialogs::PopupLevelWin({.level = level, .score = score})); }
};

TEST_F(LevelWin, ShowsThisGamesPointsAndLightsTheBestStarsOnceOnArrival) {
    // The saved win has other points and fewer stars than the dialog will show. The points must
    // come from this game and the stars from the best one.
    UserLevels::addLevelWin(1017, 101, 1);
    kit::takeSounds();
    open(1017, 134);
    EXPECT_EQ(text("tfLevel"), "Level 17");
    EXPECT_EQ(text("tfCountPoints"), "134000");
    step(3000);
    EXPECT_TRUE(isSeen("StarActivePopup2") && !isSeen("StarActivePopup3"));
    // The list must match as a whole, so each star sounds once and the third, unlit one not at
    // all. The order is left open.
    EXPECT_THAT(kit::takeSounds(),
                testing::UnorderedElementsAre("window_show", "win_level", "star_get_window_01", "star_get_window_02"));
    EXPECT_THAT(followers(), IsEmpty());

    int domino = 1001;
    // Looks up the first domino level instead of naming one, so the level file may change.
    while (!LevelParams::getLevelById(domino)->isDominoLevel())
        ++domino;
    open(domino, 57);
    step(2000);
    // Domino points are multiplied by 100, so 57 gives 5700, where the 134 of the other level gave
    // 134000.
    EXPECT_EQ(text("tfCountPoints"), "5700");
}

TEST_F(LevelWin, PostsTakeTheirPicturesInTurnAndAreReportedWithTheLevelsId) {
    const kit::Reports reports;
    logIn(1017);
    std::vector<int> pictures;
    for (int win = 0; win < 4; ++win) {
        open();
        click("BtnTell");
        step(1000);
        ASSERT_EQ(openDialog(), DialogId());
        pictures.push_back(facebook->stories.back().id);
    }
    // There are three pictures, and the fourth win begins again with the first.
    EXPECT_THAT(pictures, ElementsAre(1, 2, 3, 1));
    EXPECT_THAT(facebook->stories[0].titleReplaces, ElementsAre("17"));
    EXPECT_THAT(facebook->stories[0].descReplaces, ElementsAre("17", "2"));
    // The post speaks of level 17, but the report keeps the full id 1017.
    EXPECT_THAT(reports.posts(), testing::AllOf(testing::SizeIs(4), testing::Each("popup_level_win 1017 77")));
}

TEST_F(LevelWin, TheBoosterComesFirstAndOnlyOnceInARun) {
    logIn(1010);
    // The player has just reached the level after 1010, so this win is the one that unlocks
    // something.
    Showroom::changeUser({{"mirel_level", 1011}});
    LevelFollowUp::beatRecordOrProgress(1010, 100);
    open(1010);
    EXPECT_THAT(followers(), ElementsAre("PopupWinBooster", "PopupBeatRecord"));
    open(1010);
    // Neither comes twice: the booster was announced in this run, and the record was used up.
    EXPECT_THAT(followers(), IsEmpty());
}

TEST_F(LevelWin, AnOvertakenFriendTakesThePlaceOfTheRecord) {
    logIn(1017);
    // The friend stands at the very level that is being won, so this win overtakes him.
    FriendsManager::instance().getFriendById("2")->mirel_level = 1017;
    LevelFollowUp::beatRecordOrProgress(1017, 100);
    LevelFollowUp::levelWin("move", 1017, 100, false);
    settle();
    click("BtnCloseViolet");
    // The dialog is already closing from the tap. A second hide must not queue the next dialog
    // twice.
    DialogManager::currentDialog()->hide(); // as a login does that ends just now
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupBeatFriendProgress);
    EXPECT_THAT(followers(), IsEmpty());
    open();
    // The record gave way to the overtaken friend and is forgotten, so it must not turn up after a
    // later win.
    EXPECT_THAT(followers(), IsEmpty()) << "a record that this win has not beaten";
}

TEST_F(LevelWin, WhatFollowsWaitsUntilItIsBackFromInvitingFriends) {
    replaceByBlank(Dialogs::PopupInviteFriends);
    logIn(1012);
    Showroom::changeUser({{"mirel_level", 1013}, {"ab_test_mob", "2L"}});
    LevelFollowUp::beatRecordOrProgress(1012, 100);
    kit::takeSounds();
    open(1012);
    click("BtnInviteGreen");
    settle();
    // The invitation carries the request of the win dialog. Shown as the first, it comes back
    // ahead of all that waits.
    DialogManager::showDialog(openData<InviteFriendsData>().opener, {.makeFirst = true});
    pressBack();
    settle();
    ASSERT_EQ(openDialog(), Dialogs::PopupLevelWin);
    EXPECT_THAT(kit::takeSounds(), Contains("win_level").Times(1)) << "it would run over itself";
    // Both dialogs are still there after the detour, each once and in their order.
    EXPECT_THAT(followers(), ElementsAre("PopupBeatRecord", "PopupNotification"));
}

TEST_F(LevelWin, OnlyTwoCohortsAreAskedAboutRemindersAndOnlyUntilTheyChose) {
    const auto asked = [this](const char* cohort, int won) {
        Showroom::changeUser({{"mirel_level", won + 1}, {"ab_test_mob", cohort}});
        open(won);
        // True only if the reminder is the single dialog that follows; anything beside it would
        // count as a no.
        return followers() == std::vector<std::string>{"PopupNotification"};
    };
    EXPECT_TRUE(asked("2L", 1012));
    // For this cohort the question comes after 1012 but not after 1013. The other one below is
    // asked after 1018.
    EXPECT_FALSE(asked("2L", 1013));
    EXPECT_FALSE(asked("2K", 1018));
    EXPECT_TRUE(asked("2M", 1018));
    // Once a choice made in that dialog is stored, the same win that asked before stays silent.
    LocalPushManager::setSettings(Value::object({{"dialog", "PopupNotification"}}));
    EXPECT_FALSE(asked("2M", 1018));
}

TEST_F(LevelWin, BeforeTheMapTutorialItStandsAloneAndStartsThatOnceThereIsAHome) {
    struct Map : Sprite, WorldMapFace {
        DisplayObject& scenery() override { return *this; }
        bool hasHomeLocation() const override { return hasHome; }
        bool hasHome = false;
    };
    const auto map = make<Map>();
    kit::useBlankMap();
    screenTable().mainMap = [map](const ScreenTable::Ready& ready) {
        after(1, ready, map);
        return map;
    };
    Showroom::changeUser({{"mirel_level", 1005}, {"level", 7}, {"map_tutorial", true}});
    Showroom::copyLevel(6);
    Display::switchScreen(MAIN_SCREEN);
    step(5000);
    // The switch to the map may have brought dialogs of its own, which would mix with those that
    // follow the win.
    DialogManager::clearQueue();
    DialogManager::hideCurrentDialogs(true);
    screenState().oldLvl = TutorialState::LEVEL_MAP_TUTOR;
    int starts = 0;
    tutorialState().startMapTutor = {[&] { ++starts; }, nullptr};

    // The first round has no home on the map, so closing the dialog starts nothing. The second has
    // one and starts the tutorial once.
    for (const bool hasHome : {false, true}) {
        map->hasHome = hasHome;
        open(6);
        EXPECT_FALSE(isSeen("BtnTell") || isSeen("ContainerFriendPanel"));
        EXPECT_THAT(followers(), IsEmpty()); // not the fireball either
        EXPECT_EQ(starts, hasHome ? 1 : 0);
    }

    // On the other world's screen the tutorial state no longer matters: the buttons are back and
    // the booster follows.
    Display::switchScreen(MIRELWORLD_SCREEN);
    step(5000);
    open(1004);
    EXPECT_TRUE(isSeen("BtnTell") && isSeen("ContainerFriendPanel"));
    EXPECT_THAT(followers(), ElementsAre("PopupWinBooster"));
}

// A mine's level

using MineWin = WinTest;

TEST_F(MineWin, KeepsItsBeatenRecordToItselfAndAnnouncesNothingElse) {
    Showroom::copyLevel(30002);
    logIn(30002);
    // This progress would announce a booster after an ordinary level, but a mine's win must not.
    Showroom::changeUser({{"mirel_level", 1011}});
    LevelFollowUp::beatRecordOrProgress(30002, 100);
    show(Dialogs::PopupMineWin({.level = 30002, .score = 100}));
    // The levels of a mine are counted from 0 in their ids, so 30002 is shown as the third.
    EXPECT_EQ(text("tfLevel"), "Level 3");
    EXPECT_THAT(followers(), ElementsAre("PopupBeatRecord"));
}

TEST_F(MineWin, EveryTapOnShareAsksForAPost) {
    Showroom::copyLevel(30002);
    logIn(30002);
    // The answer is slow enough for the second tap to come before the dialog closes.
    facebook->answerMs = 500;
    show(Dialogs::PopupMineWin({.level = 30002, .score = 100}));
    click("BtnTell");
    click("BtnTell");
    step(2000);
    EXPECT_THAT(facebook->posts, ElementsAre("complete_a_minelevel", "complete_a_minelevel"));
    EXPECT_THAT(facebook->stories[0].descReplaces, ElementsAre("3", "0"));
    EXPECT_EQ(openDialog(), DialogId());
}

// A new booster

using WinBooster = WinTest;

TEST_F(WinBooster, ShowsAndPostsTheFirstOfSeveral) {
    const kit::Reports reports;
    logIn(1017);
    kit::takeSounds();
    show(Dialogs::PopupWinBooster({{ShopListItems::BOOSTER_FROSTARROW, ShopListItems::BOOSTER_TORNADO}}));
    // The sound of the achievement is played twice, before and after the window appears.
    EXPECT_THAT(kit::takeSounds(), ElementsAre("achievement", "window_show", "achievement"));
    // Two boosters are passed in, but the name, the post and the report below all belong to the
    // first.
    EXPECT_EQ(text("tfBooster"), LangManager::get("booster_frostarrow_name"));
    click("BtnTell");
    step(1000);
    EXPECT_EQ(openDialog(), DialogId());
    EXPECT_THAT(facebook->posts, ElementsAre("og_post_imgunlock_booster_3"));
    EXPECT_THAT(reports.posts(), ElementsAre("popup_unlock_icearrow 1020 77"));
}

TEST_F(WinBooster, WithoutAnItemItGivesWayToTheNextDialog) {
    // There is nothing to show for an empty list, so this dialog has to make room for the one
    // queued behind it.
    DialogManager::showDialog(Dialogs::PopupWinBooster({}));
    show(Dialogs::PopupLevelExit);
}

TEST_F(WinBooster, ARefusedLoginLeavesEveryShareButtonReady) {
    // Nobody is logged in here, so each share button first has to try a login, and that is
    // refused.
    Showroom::copyLevel(10001);
    for (const DialogRequest& request : {Dialogs::PopupWinBooster({{ShopListItems::BOOSTER_TORNADO}}),
                                         Dialogs::PopupLevelWin({1017, 100}), Dialogs::PopupLevelWinBoss({1015, 100}),
                                         Dialogs::PopupMineWin({10001, 100}), Dialogs::PopupBeatRecord({1017, 100})}) {
        SCOPED_TRACE(request.toString());
        show(request);
        click("BtnTell");
        // Gives the login time to fail. The dialog must still be there afterwards, and its button
        // must work again.
        step(30'000);
        ASSERT_EQ(openDialog(), request.id);
        EXPECT_TRUE(canTouch("BtnTell"));
        close();
    }
    takeErrors(); // those of the login
}

} // namespace
} // namespace game
