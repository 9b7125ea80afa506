#include "Customer.h"
#include "kit/DialogTest.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserBoosters.h"
#include "shop/offers/PackOffer.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/PopupConnection.h"

namespace game {
namespace {

struct Offer {
    DialogId dialog;
    const char* product;
    const char* button;
    int coins;
    int fireballs;
    bool tellsOfFailure;
};

void PrintTo(const Offer& offer, std::ostream* out) {
    *out << offer.product;
}

class PackOffers : public Customer, public testing::WithParamInterface<Offer> {
protected:
    PackOffers() {
        playAsNewCustomer();
        _fireballs = UserBoosters::getCountById(17);
        SeedPacksList::initFirstPurchaseList(
            parseJson(R"({"item_id": "1", "auto_id_": "1", "count": 500, "price": 2, "old_price": 4})"));
        open({GetParam().dialog, nullptr});
    }

    void expectPacks(int packs) const {
        EXPECT_EQ(player().coins(), START_COINS + packs * GetParam().coins);
        EXPECT_EQ(UserBoosters::getCountById(17), _fireballs + packs * GetParam().fireballs);
        EXPECT_EQ(DialogManager::isDialogs(), packs == 0);
        expectNothingLocked();
    }

private:
    int _fireballs = 0;
};

TEST_P(PackOffers, AreSoldOnceAfterACancelARefusalAndADoubleTap) {
    for (const std::string reason : {"Cancel", "Declined"}) {
        step(5000);
        script("billing.purchase", R"({"after": 100, "fail": ")" + reason + R"("})");
        click(GetParam().button);
        step(1000);
        EXPECT_EQ(PopupConnection::isShow(), GetParam().tellsOfFailure && reason != "Cancel");
        step(5000);
        expectPacks(0);
    }
    willSell(GetParam().product);
    doubleClick(GetParam().button);
    step(3000);
    expectPacks(1);
    EXPECT_EQ(purchasesAsked(), 3);

    // As one that waited in the queue while its purchase was restored.
    DialogManager::showDialog({GetParam().dialog, nullptr});
    EXPECT_FALSE(stepUntil(PopupConnection::isShow, 3000));
    expectPacks(1);
}

TEST_P(PackOffers, CloseWhenTheStoreSaysYesAfterTheTimeOut) {
    willSell(GetParam().product, 30'000);
    click(GetParam().button);
    step(28'000);
    expectPacks(0);
    step(5000);
    expectPacks(1);
}

TEST_P(PackOffers, ArriveAlsoWhenTheDialogIsClosedMeanwhile) {
    willSell(GetParam().product, 3000);
    click(GetParam().button);
    pressBack();
    step(5000);
    expectPacks(1);
}

TEST_P(PackOffers, ArriveOnceThroughAKillInTheStoreAndAnotherInTheVerification) {
    servers.fail(kit::Service::Purchases, kit::Fault::LostAnswer, {.times = 1, .name = "purchase"});
    willSell(GetParam().product);
    click(GetParam().button);
    step(50);
    for (int kills = 0; kills < 3; ++kills)
        killAndPlayAgain();
    expectPacks(1);
}

INSTANTIATE_TEST_SUITE_P(, PackOffers,
                         testing::Values(Offer{Dialogs::PopupStarterPack, "starterpack", "ButtonBuy", 50, 3, true},
                                         Offer{Dialogs::PopupSaleCoins, "coins_sale_pack_1", "BtnBuy", 500, 0, false}));

TEST_F(Customer, GetsATimedPackThatWasBegunToBePaidInTimeAndFindsItGoneThen) {
    playAsNewCustomer();
    SeedPacksList::initList(parseJson(R"([{"id": 1, "count": 25, "mode": "paid_new", "action": 1, "time_left": 10},
                                          {"id": 2, "count": 135, "mode": "paid_new", "price": 4.99}])"));
    open(Dialogs::PopupBuyCoins({}));
    const double place = nodeAt("ItemCoinsPack2").y();
    willSell("coins_pack_1", 12'000);
    click("ItemCoinsPack1/Btn");
    step(15'000);
    EXPECT_EQ(player().coins(), START_COINS + 25);
    EXPECT_FALSE(nodeAt("ItemCoinsPack1").visible());
    EXPECT_TRUE(canTouch("ItemCoinsPack2/Btn"));
    EXPECT_EQ(nodeAt("ItemCoinsPack2").y(), place);
}

TEST(Discounts, AreRoundedUpButNotForTheLastBitOfAQuotient) {
    const std::tuple<double, double, const char*> cases[] = {{2, 4, "-50%"},  {4.99, 9.99, "-50%"}, {1.99, 0, "-30%"},
                                                             {-1, 5, "-30%"}, {9, 10, "-10%"},      {4, 5, "-20%"},
                                                             {2, 3, "-33%"},  {5, 5, "0%"}};
    for (const auto& [price, oldPrice, badge] : cases)
        EXPECT_EQ(PackOffer::badgeOf(PackOffer::saleOf(price, oldPrice)), badge) << price << " " << oldPrice;
}

using StorePrices = kit::DialogTest;

TEST_F(StorePrices, GiveTheEarlierPriceInTheStoresCurrency) {
    services().script(parseJson(
        R"({"billing.details": [{"ok": [{"id": "coins_sale_pack_7", "price": "4,99 €", "currency": "€"}]}]})"));
    SeedPacksList::initFirstPurchaseList(parseJson(R"({"item_id": "7", "count": 300, "price": 2})"));
    show(Dialogs::PopupSaleCoins);
    EXPECT_THAT(texts(), testing::IsSupersetOf({"x300\r", "-30%\r", "6.99 EUR", "4.99 EUR"}));
}

TEST_F(StorePrices, ThatAreMissingCloseAnOfferButNotTheWheel) {
    DialogManager::showDialog(Dialogs::PopupStarterPack);
    EXPECT_TRUE(stepUntil(PopupConnection::isShow, 15'000));
    step(5000);
    EXPECT_FALSE(openDialog() || BackLoading::checkBackLoading());

    show(Dialogs::PopupWheel);
    EXPECT_EQ(text("Button3Green.tfCount") + text("Button3Green.tfCurr"), "0.99USD");
}

} // namespace
} // namespace game
