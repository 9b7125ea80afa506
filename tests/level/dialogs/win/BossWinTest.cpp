/*
 * Checks what follows the dialog of a won boss, and in which order: a finished location, the
 * invitation to the other world, other games, beaten friends or the wheel of a mine. The dialogs
 * that may follow are replaced by blank ones, so that only their order and the data handed to them
 * count. Most tests first leave a beaten record waiting, then open the win and look at the list of
 * what came after it.
 */
#include "WinTest.h"
#include "kit/Game.h"
#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "player/model/UserLevels.h"
#include "shell/CrossPromo.h"
#include "shell/Display.h"
#include "social/IGameService.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/OfferDialogs.h"
#include "widgets/mine/MineController.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BossWin : public WinTest {
protected:
    BossWin() {
        for (const DialogId id : std::initializer_list<DialogId>{Dialogs::PopupFinishLocation, Dialogs::PopupMirelWorld,
                                                                 Dialogs::PopupCrosspromo})
            replaceByBlank(id);
    }

    void open(int level, bool openLoc) { show(Dialogs::PopupLevelWinBoss({level, 100, openLoc})); }
};

TEST_F(BossWin, TheFinishedLocationGoesBeforeAllThatWaits) {
    open(1030, true);
    EXPECT_EQ(text("tfLevel"), "Level 30");
    // This dialog is queued first, yet the finished location has to overtake it.
    DialogManager::showDialog(Dialogs::PopupLevelExit);
    kit::takeSounds();
    close();
    // One hide and one show mean that the location came right after the win, with nothing between
    // them.
    EXPECT_THAT(kit::takeSounds(), ElementsAre("window_hide", "window_show"));
    EXPECT_EQ(openData<FinishLocationData>().locationID, 2);
    EXPECT_TRUE(openData<FinishLocationData>().isMW);
    EXPECT_TRUE(logged("Open Location"));
}

TEST_F(BossWin, TheFirstWorldsThirdBossInvitesToMirelsAndForgetsTheFriends) {
    Showroom::copyLevel(45, 1015);
    logIn(45);
    // Leaves a beaten record waiting, which would normally bring up a dialog after the win.
    LevelFollowUp::beatRecordOrProgress(45, 100);
    open(45, true);
    EXPECT_THAT(followers(), ElementsAre("PopupMirelWorld"));
    EXPECT_FALSE(logged("Open Location"));
    open(45, false);
    // The second win finds nothing waiting: the record was dropped when the invitation took its
    // place, not put off.
    EXPECT_THAT(followers(), IsEmpty());
}

TEST_F(BossWin, AfterTheLastLevelOtherGamesComeBeforeTheFriends) {
    struct Promo : CrossPromo {
        bool isAllowedAfterWin() const override { return true; }
    };
    CrossPromo::install(make<Promo>());
    // Other games are allowed here too, but this is not the last level, so none are offered.
    open(1015, false);
    EXPECT_THAT(followers(), IsEmpty());

    const int last = LocationList::finalLevelMirelWorld();
    Showroom::copyLevel(last, 1015);
    logIn(last);
    LevelFollowUp::beatRecordOrProgress(last, 100);
    open(last, false);
    EXPECT_THAT(followers(), ElementsAre("PopupCrosspromo", "PopupBeatRecord"));
}

TEST_F(BossWin, ItsPostNamesTheShownNumber) {
    logIn(1030);
    open(1030, false);
    click("BtnTell");
    step(1000);
    ASSERT_THAT(facebook->posts, ElementsAre("defeat_a_boss"));
    // Either of two pictures may be taken, so the test accepts both.
    EXPECT_THAT(facebook->stories[0].id, testing::AnyOf(1, 2));
    EXPECT_THAT(facebook->stories[0].titleReplaces, IsEmpty());
    // Level 1030 is called 30 in the post, as in the dialog.
    EXPECT_THAT(facebook->stories[0].descReplaces, ElementsAre("30"));
}

TEST_F(BossWin, AMinesBossOpensItsWheelOnceAlsoForWhomATutorialWasToFollow) {
    struct Mine : Sprite, MineFace {
        void meGo(int) override {}
        void hideMineLocation() override {}
    };
    struct Service : IGameService {
        std::string uid() const override { return {}; }
        std::string name() const override { return {}; }
        std::string photo() const override { return {}; }
        void unlockAchievement(const std::string&) override { ++achievements; }
        int achievements = 0;
    };
    const auto mine = make<Mine>();
    const auto service = make<Service>();
    OxaSocApi::setGameService(service);
    replaceByBlank(Dialogs::PopupWheel2);
    MineController::setMineId(1);
    kit::useBlankMap();
    screenTable().hasMine = [] { return true; };
    screenTable().mine = [mine](const ScreenTable::Ready& ready) {
        // The mine reports that it is ready only after this function has returned it, as a screen
        // that needs time to load would.
        after(1, ready, mine);
        return mine;
    };
    // The win has to be met inside the mine, so that screen is opened first.
    Display::switchScreen(MINE_LOCATION);
    step(5000);
    const auto closeOne = [&] {
        // Gives the number of wheels after this one win, but the achievements of all wins so far.
        open(10004, false);
        const int wheels = std::ranges::count(followers(), "PopupWheel2");
        return std::vector{wheels, service->achievements};
    };

    // Wins the whole mine once, from 10000 to its boss 10004, so the next closing counts as the
    // first victory over that boss.
    for (int level = 10000; level <= 10004; ++level)
        UserLevels::addLevelWin(level, 100, 1);
    player().map_tutorial2 = true;
    // The tutorial flag set above must not keep the wheel away.
    EXPECT_THAT(closeOne(), ElementsAre(1, 1));
    UserLevels::addLevelWin(10004, 100, 1);
    // The boss is beaten a second time: no wheel opens, while the achievement is sent again and
    // its count goes from 1 to 2.
    EXPECT_THAT(closeOne(), ElementsAre(0, 2));
}

} // namespace
} // namespace game
