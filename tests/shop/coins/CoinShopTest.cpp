#include "core/events/EventManager.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "kit/DialogTest.h"
#include "kit/Gestures.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "server/Connection.h"
#include "showroom/Market.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"
#include "ui/root/PopupConnection.h"

#include <map>

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class CoinShop : public kit::DialogTest {
protected:
    CoinShop() { Showroom::priceCoinPacks(); }

    /// From the top: "rank price".
    static std::vector<std::string> rows() {
        std::map<double, std::string> byHeight;
        for (int rank = 1; rank <= 6; ++rank)
            if (const std::string row = concat("ItemCoinsPack", rank); isSeen(row))
                byHeight[nodeAt(row).y()] = concat(rank, " ", text(row + ".Btn.tfCount"));
        std::vector<std::string> lines;
        for (const auto& [y, line] : byHeight)
            lines.push_back(line);
        return lines;
    }
    void reopen() {
        pressBack();
        settle();
        show(Dialogs::PopupBuyCoins({}));
    }
};

TEST_F(CoinShop, PutsTheCheapestFirstForNewPlayersAndTheDearestForPayers) {
    show(Dialogs::PopupBuyCoins({}));
    EXPECT_THAT(rows(), ElementsAre("1 0.99", "2 4.99", "3 9.99", "4 19.99", "5 49.99", "6 99.99"));
    EXPECT_EQ(nodeAt("IconActionPopular").y(), nodeAt("ItemCoinsPack3").y());
    EXPECT_EQ(nodeAt("IconActionBestValue").y(), nodeAt("ItemCoinsPack6").y());
    const double top = nodeAt("ItemCoinsPack1").y();

    Showroom::changeUser({{"is_paid", User::PAID_NEW}});
    reopen();
    EXPECT_THAT(rows(), ElementsAre("6 99.99", "5 49.99", "4 19.99", "3 9.99", "2 4.99", "1 0.99"));

    Showroom::changeUser({{"is_paid", User::PAID}});
    reopen();
    EXPECT_THAT(rows(), ElementsAre("6 27.99", "5 13.99", "4 5.99", "3 2.99", "2 0.99"));
    EXPECT_EQ(nodeAt("ItemCoinsPack6").y(), top);
    EXPECT_FALSE(isSeen("IconActionPopular") || isSeen("IconActionBestValue"));
}

TEST_F(CoinShop, APackThatTheStoreLacksKeepsItsPriceInTheCurrencyOfTheOthers) {
    services().script(parseJson(R"({"billing.details": [{"ok": [{"id": "coins_pack_1", "price": "6,50 €",
                                                                 "currency": "€"}]}]})"));
    show(Dialogs::PopupBuyCoins({}));
    EXPECT_THAT(rows(), ElementsAre("1 4.99", "2 6.5", "3 9.99", "4 19.99", "5 49.99", "6 99.99"));
    EXPECT_EQ(text("ItemCoinsPack1.Btn.tfValue"), "EUR");
}

TEST_F(CoinShop, ShowsTheExtrasOfAnActionWhileItLasts) {
    SeedPacksList::getListedPack(2)->bonus = 5;
    Showroom::startSales("[]", R"([{"id": 3, "bonus": 55, "booster": 101, "sale": 20, "timeleft": 600}])");
    show(Dialogs::PopupBuyCoins({}));
    EXPECT_EQ(text("ItemCoinsPack3.BonusCoinsLifes.tfBonusCoins"), "+55");
    EXPECT_EQ(text("ItemCoinsPack3.BonusCoinsLifes.UnlimLifes.txt"), "2 h");
    EXPECT_EQ(text("ItemCoinsPack3.tfSalePercent"), "+20%");
    EXPECT_FALSE(isSeen("IconActionPopular"));
    EXPECT_TRUE(isSeen("ItemCoinsPack2.BonusCoins") && !isSeen("ItemCoinsPack2.IconSale"));

    Showroom::startSales("[]");
    EXPECT_FALSE(isSeen("ItemCoinsPack3.BonusCoinsLifes") || isSeen("ItemCoinsPack3.IconSale"));
    EXPECT_TRUE(isSeen("IconActionPopular"));
}

TEST_F(CoinShop, HandsBackOnceWhenTheCoinsSufficeEvenIfTheyCameDuringItsSlide) {
    replaceByBlank(Dialogs::PopupShop);
    int closed = 0;
    const auto onClosed = [&] { closed += DialogManager::isQueued(Dialogs::PopupShop) ? 1 : 100; };
    DialogManager::showDialog(Dialogs::PopupBuyCoins(
        {.dialog = Dialogs::PopupShop, .needCoins = 110, .closeCallback = onClosed, .buyCallback = [] { FAIL(); }}));
    ASSERT_TRUE(stepUntil([] { return DialogManager::currentDialog()->isConstructed(); }, 5000));
    Connection::sendAddCoins(10);
    step(200);
    Connection::sendAddCoins(10);
    step(3000);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(openDialog(), Dialogs::PopupShop);
    EXPECT_TRUE(DialogManager::isQueueEmpty());
}

TEST_F(CoinShop, DoesNotTurnItsRowsOverUnderTheFingerOfANewPayer) {
    show(Dialogs::PopupBuyCoins({}));
    const std::vector<std::string> rowsAtPaying = rows();
    Showroom::changeUser({{"is_paid", User::PAID_NEW}});
    Connection::sendAddCoins(1);
    Showroom::startSales("[]");
    step(1000);
    EXPECT_EQ(rows(), rowsAtPaying);
    reopen();
    EXPECT_NE(rows(), rowsAtPaying);
}

TEST_F(CoinShop, WhatIsBoughtWithTheCoinsOfAPackOutlivesTheReplyThatBroughtThem) {
    Showroom::changeUser({{"coins", 12}});
    const Booster& tornado = *ShopListItems::getBoosterById(18);
    show(Dialogs::PopupBuyCoins({.needCoins = 59, .closeCallback = [&] { Connection::buyBoosterForSeeds(tornado); }}));
    Connection::addBoosterPack(ShopListItems::STARTER_PACK_2_ID);
    step(1000);
    EXPECT_EQ(player().coins(), 3);
    EXPECT_EQ(UserBoosters::getCountById(18), 1);
}

TEST_F(CoinShop, WithoutPricesItTellsSoAndBringsItsOpenerBack) {
    for (const char* answer : {R"({"fail": "Unavailable"})", R"({"never": true})", R"({"ok": []})"}) {
        SCOPED_TRACE(answer);
        services().script(parseJson(concat(R"({"billing.details": [)", answer, "]}")));
        DialogManager::showDialog(Dialogs::PopupBuyCoins({.dialog = Dialogs::PopupBuyLifes}));
        EXPECT_TRUE(stepUntil(PopupConnection::isShow, 11'000));
        step(5000);
        EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
        EXPECT_FALSE(BackLoading::checkBackLoading());
        EXPECT_THAT(takeErrors(), ElementsAre(HasSubstr("Error Coins Prices Unavailable")));
        click("BtnCloseViolet");
        settle();
    }
}

// Or the opener would buy its seconds behind the notice, and the level's clock would spend them there.
TEST_F(CoinShop, HandsBackOnlyWhenTheNoticeOfAVideosCoinsHasBeenRead) {
    Showroom::offerVideo();
    int handedBack = 0;
    show(Dialogs::PopupBuyCoins({.needCoins = Showroom::COINS + 1, .closeCallback = [&] { ++handedBack; }}));
    click("btnFreeVideoCoins");
    step(5000);
    EXPECT_EQ(handedBack, 0);
    kit::tap("MessageCard/BtnYes");
    step(2000);
    EXPECT_EQ(handedBack, 1);
    EXPECT_FALSE(openDialog());
}

TEST_F(CoinShop, OffersAVideoOnlyToWhoHasNeverPaidAndPlaysOneAtATime) {
    Showroom::offerVideo();
    show(Dialogs::PopupBuyCoins({}));
    click("btnFreeVideoCoins");
    click("btnFreeVideoCoins");
    pressBack();
    step(2000);
    EXPECT_EQ(player().coins(), Showroom::COINS + 3);
    EXPECT_FALSE(PopupConnection::isShow());
    kit::tap("MessageCard/BtnYes");
    step(500);
    EXPECT_TRUE(canTouch("btnFreeVideoCoins"));

    Showroom::changeUser({{"is_paid", User::PAID_NEW}});
    reopen();
    EXPECT_FALSE(isSeen("btnFreeVideoCoins") || isSeen("txtFreeVideoCoins"));
}

} // namespace
} // namespace game
