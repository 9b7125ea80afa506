#include "Refusals.h"
#include "kit/DialogTest.h"
#include "kit/Reports.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "shell/Screens.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class BossStart : public kit::DialogTest {
protected:
    BossStart() {
        replaceByBlank(Dialogs::PopupBuyCoins);
        replaceByBlank(Dialogs::PopupBuyLifes);
        screenTable().game = [this](int level, const auto&, const auto&) {
            started.push_back(level);
            return ScreenRef<GameScreenFace>();
        };
    }

    void open() { show(Dialogs::PopupLevelStartBoss({.id = 1015})); }

    /// As the dialog that it sent the player to does.
    static void comeBack(const DialogRequest& opener) {
        DialogManager::showDialog(opener);
        pressBack();
        step(4000);
    }

    /// Coins, lives and the extra damage.
    static std::vector<int> means() {
        return {player().coins(), player().life(), UserBoosters::getCurrentBoostToBossDamage()};
    }

    std::vector<int> started;
};

TEST_F(BossStart, APowerIsPaidOnceAndReported) {
    const kit::Reports reports;
    open();
    EXPECT_EQ(text("BtnStartGreenBoss.tfCount") + text("BtnStartGreenBoss.tfNumb"), "29+3");
    click("BtnStartGreenBoss");
    EXPECT_FALSE(canTouch("BtnStartVioletBoss"));
    step(2000);
    EXPECT_THAT(started, ElementsAre(1015));
    EXPECT_THAT(means(), ElementsAre(71, 4, 3));
    EXPECT_THAT(reports.interactions(), ElementsAre("popup_boss_start_1015 show show start_level",
                                                    "popup_boss_start_1015 click max_damage boss_damage_choice"));
}

TEST_F(BossStart, WithoutAPowerItCostsOnlyALife) {
    open();
    click("BtnStartEmptyBoss");
    step(2000);
    EXPECT_THAT(started, ElementsAre(1015));
    EXPECT_THAT(means(), ElementsAre(100, 4, 0));
}

TEST_F(BossStart, AVipSeesThreeButtonsInTheMiddleAndHasTheWeakestForFree) {
    Showroom::giveVip();
    open();
    EXPECT_FALSE(isSeen("BtnStartEmptyBoss"));
    EXPECT_NEAR(nodeAt("BtnStartOrangeBoss").boundsIn(nullptr).center().x, 540, 3);
    EXPECT_EQ(text("BtnStartVioletBoss.tfCount"), "0");
    UserBoosters::clearBoosters(); // the subscription ends, and the button still says so
    click("BtnStartVioletBoss");
    step(2000);
    EXPECT_THAT(started, ElementsAre(1015));
    EXPECT_THAT(means(), ElementsAre(100, 4, 1));
}

TEST_F(BossStart, BackFromTheCoinShopItBuysByItselfOrWaits) {
    Showroom::changeUser({{"coins", 20}});
    open();
    click("BtnStartGreenBoss");
    settle();
    EXPECT_EQ(openData<BuyCoinsData>().needCoins, 29);
    comeBack(openData<BuyCoinsData>().dialog);
    ASSERT_EQ(openDialog(), Dialogs::PopupLevelStartBoss);
    EXPECT_THAT(started, IsEmpty());

    click("BtnStartGreenBoss");
    settle();
    Showroom::changeUser({{"coins", 29}});
    comeBack(openData<BuyCoinsData>().dialog);
    EXPECT_THAT(started, ElementsAre(1015));
    EXPECT_THAT(means(), ElementsAre(0, 4, 3));
}

TEST_F(BossStart, WithoutLivesEveryChoiceLeadsToThemAndNothingIsBought) {
    Showroom::changeUser({{"life", 0}});
    open();
    for (const char* choice : {"BtnStartOrangeBoss", "BtnStartEmptyBoss"}) {
        click(choice);
        settle();
        comeBack(openData<BuyLifesData>().opener);
        ASSERT_EQ(openDialog(), Dialogs::PopupLevelStartBoss);
    }
    EXPECT_THAT(means(), ElementsAre(100, 0, 0));
}

TEST_F(BossStart, ARefusedPurchaseGivesTheChoiceBack) {
    open();
    Refusals::failNextPurchase();
    click("BtnStartGreenBoss");
    step(2000);
    EXPECT_THAT(takeErrors(), Contains(HasSubstr("Error Purchase")));
    click("BtnStartEmptyBoss");
    step(2000);
    EXPECT_THAT(started, ElementsAre(1015));
    EXPECT_THAT(means(), ElementsAre(0, 4, 0));
}

TEST_F(BossStart, AFailedStartTakesTheSpinnerAwayAndItsPowerIsNotPaidAgain) {
    const auto refusals = make<Refusals>();
    open();
    refusals->failNextStart();
    click("BtnStartGreenBoss");
    step(2000);
    EXPECT_THAT(takeErrors(), Contains(HasSubstr("Error Start Level")));
    EXPECT_THAT(started, IsEmpty());
    EXPECT_FALSE(BackLoading::checkBackLoading());

    open();
    click("BtnStartGreenBoss");
    step(2000);
    EXPECT_THAT(started, ElementsAre(1015));
    EXPECT_THAT(means(), ElementsAre(71, 4, 3));
}

// A mine's level

using MineStart = BossStart;

TEST_F(MineStart, CountsFromItsMinesFirstLevelAndLeavesTheQueueAlone) {
    Showroom::copyLevel(30004);
    show(Dialogs::PopupMineStart({.id = 30004}));
    EXPECT_EQ(text("tfLevel"), "Level 5");
    DialogManager::showDialog(Dialogs::PopupLevelExit);
    click("BtnPlay");
    EXPECT_TRUE(DialogManager::isQueued(Dialogs::PopupLevelExit));
    step(2000);
    EXPECT_THAT(started, ElementsAre(30004));
    EXPECT_EQ(player().life(), 4);
}

TEST_F(MineStart, DoesNotComeBackAfterAnInvitation) {
    replaceByBlank(Dialogs::PopupInviteFriends);
    Showroom::copyLevel(30000);
    Showroom::joinFriends(30000);
    show(Dialogs::PopupMineStart({.id = 30000}));
    click("BtnInviteGreen");
    settle();
    ASSERT_EQ(openDialog(), Dialogs::PopupInviteFriends);
    EXPECT_FALSE(DialogManager::currentDialog()->request().data);
}

} // namespace
} // namespace game
