#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "engine/time/Clock.h"
#include "kit/DialogTest.h"
#include "player/User.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"
#include "showroom/Company.h"
#include "showroom/Market.h"
#include "showroom/Mines.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MineDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/PopupConnection.h"

namespace game {
namespace {

constexpr const char* REFILL = "Btn1Green_1";
constexpr const char* AMULET = "Btn1Green_2";
constexpr const char* VIDEO = "btnFreeVideoLifes";
constexpr const char* CLOSE = "BtnCloseViolet";

class LivesDialog : public kit::DialogTest {
protected:
    LivesDialog() {
        Showroom::priceCoinPacks();
        Showroom::offerVideo();
        Showroom::changeUser({{"life", 0}});
    }

    std::function<void()> noting(const char* step) {
        return [this, step] { steps += step; };
    }
    DialogRequest loss(DialogKey<LevelLossData> key = Dialogs::PopupLevelLoss) {
        return key({.quit = noting("quit "), .restartLevel = noting("restart "), .ifLoseLevel = noting("lost ")});
    }
    DialogRequest noMoves(DialogKey<NoMovesData> key) {
        return key({.quit = noting("quit "), .restartLevel = noting("restart "), .leaveLevel = noting("leave ")});
    }
    static void clickAndWait(const char* path) {
        click(path);
        step(3000);
    }

    std::string steps;
};

TEST_F(LivesDialog, WhatFollowsDependsOnTheOpenerAndOnWhetherLivesCame) {
    struct Case {
        DialogRequest opener;
        const char* button;
        const char* steps;
        bool comesBack;
        int lives;
    };
    const Case cases[] = {
        {{}, CLOSE, "", false, 0},
        {{}, REFILL, "", false, 5},
        {Dialogs::PopupLevelStart({.id = 1007}), CLOSE, "", true, 0},
        {Dialogs::PopupMineStart({.id = 10000}), VIDEO, "", true, 1},
        {loss(Dialogs::PopupLevelLossBoss), CLOSE, "", true, 0},
        {loss(Dialogs::PopupLevelLossBoss), REFILL, "", true, 5},
        {noMoves(Dialogs::PopupNoMoves), CLOSE, "leave ", false, 0},
        {noMoves(Dialogs::PopupNoMovesBoss), REFILL, "", true, 5},
        {loss(), CLOSE, "lost quit ", false, 0},
        {loss(), REFILL, "restart ", false, 4},
        {loss(), VIDEO, "restart ", false, 0},
        {loss(), AMULET, "restart ", false, 5},
    };
    for (const Case& it : cases) {
        SCOPED_TRACE(concat(it.opener, " ", it.button));
        steps.clear();
        Showroom::changeUser({{"life", 0}, {"coins", 100}});
        if (it.opener)
            replaceByBlank(it.opener.id);
        show(Dialogs::PopupBuyLifes({.opener = it.opener}));
        clickAndWait(it.button);
        EXPECT_EQ(steps, it.steps);
        EXPECT_EQ(player().life(), it.lives);
        ASSERT_EQ(openDialog(), it.comesBack ? it.opener.id : DialogId());
        if (it.comesBack) {
            EXPECT_EQ(DialogManager::currentDialog()->request().data, it.opener.data);
            pressBack();
            settle();
        }
    }
}

TEST_F(LivesDialog, ALostLevelThatCannotStartAgainComesBackToItsDialog) {
    replaceByBlank(Dialogs::PopupLevelLoss);
    show(Dialogs::PopupBuyLifes({.opener = loss()}));
    const auto changeNetwork = [] { CurrentNetwork::setNetwork(CurrentNetwork::GAME_SERVICE); };
    EventManager::add(GameEvent::GAME_START_LEVEL, nullptr, [&] { after(0, changeNetwork); });
    clickAndWait(REFILL);
    EXPECT_EQ(steps, "");
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelLoss);
    EXPECT_FALSE(takeErrors().empty());
}

TEST_F(LivesDialog, OnTheFirstWorldsMapABuildingIsOfferedToWhoLeavesWithoutALife) {
    Showroom::openMines();
    Showroom::changeUser({{"level", 12}});
    screenState().screen = MAIN_SCREEN;
    replaceByBlank(Dialogs::PopupBuildingOffer);
    for (const char* building : {"40", "41"}) {
        show(Dialogs::PopupBuyLifes);
        clickAndWait(CLOSE);
        ASSERT_EQ(openDialog(), Dialogs::PopupBuildingOffer);
        EXPECT_EQ(openData<BuildingOfferData>().building["id"], building);
        pressBack();
        settle();
        Showroom::giveCraftItems({{40, 1}});
        Showroom::changeUser({{"life", 0}});
    }
}

TEST_F(LivesDialog, AllLivesLockThePurchases) {
    Showroom::joinFriends(1018);
    show(Dialogs::PopupBuyLifes);
    Connection::addLives(5);
    step(100);
    click("BtnGreenSmall");
    EXPECT_TRUE(logged("Abort Ask Lives Already Full"));
    EXPECT_FALSE(canTouch(REFILL) || canTouch(AMULET));
    EXPECT_TRUE(isSeen("Btn1Green_2.icon_lock"));
}

TEST_F(LivesDialog, FollowsALoginThatComesOrGoesByItself) {
    Showroom::joinFriends(1018);
    show(Dialogs::PopupBuyLifes);
    EXPECT_TRUE(canTouch("BtnGreenSmall") && !isSeen("BtnEnterBlue"));
    Showroom::changeUser({{"life", 0}, {"coins", 7}});
    Showroom::changeNetwork(CurrentNetwork::NO);
    EXPECT_TRUE(canTouch("BtnEnterBlue") && !isSeen("BtnGreenSmall"));
    EXPECT_EQ(text("PnaelCoinsPopup.tfCount"), "7");
}

TEST_F(LivesDialog, DetoursLeaveTheLostLevelAloneAndTheCoinShopComesOnlyOnce) {
    Showroom::joinFriends(1018);
    Showroom::changeUser({{"life", 0}, {"coins", 0}});
    replaceByBlank(Dialogs::PopupAskLifes);
    show(Dialogs::PopupBuyLifes({.opener = loss()}));
    clickAndWait("BtnGreenSmall");
    DialogManager::showDialog(openData<AskLifesData>().dialog);
    pressBack();
    settle();

    clickAndWait(AMULET);
    EXPECT_EQ(openData<BuyCoinsData>().needCoins, 69);
    clickAndWait(CLOSE);
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    EXPECT_EQ(steps, "");

    clickAndWait(REFILL);
    Connection::sendAddCoins(20);
    step(4000);
    EXPECT_EQ(steps, "restart ");
    EXPECT_EQ(player().coins(), 1);
}

TEST_F(LivesDialog, AVideoThatIsBrokenOffGivesNothingAndLeavesTheDialogUsable) {
    services().script(parseJson(R"({"video.show": [{"after": 500, "fail": "Cancel"}]})"));
    show(Dialogs::PopupBuyLifes({.opener = loss()}));
    click(VIDEO);
    click(VIDEO);
    pressBack();
    step(1000);
    EXPECT_FALSE(PopupConnection::isShow()) << "the player has closed it";
    EXPECT_EQ(player().life(), 0);
    step(4000);
    clickAndWait(REFILL);
    EXPECT_EQ(steps, "restart ");
}

TEST_F(LivesDialog, APurchaseThatFailsEnablesTheButtons) {
    show(Dialogs::PopupBuyLifes);
    const Value save = Saves::load("", false);
    save["user"].set("coins", 0); // the screen still counts a hundred
    Saves::save(save);
    clickAndWait(REFILL);
    EXPECT_EQ(player().life(), 0);
    EXPECT_TRUE(canTouch(REFILL) && canTouch(AMULET));
    EXPECT_FALSE(takeErrors().empty());
}

} // namespace
} // namespace game
