#include "widgets/dialog/KitDialog.h"

#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/dialog/PriceButton.h"
#include "widgets/level/StarRow.h"

namespace game {
namespace {

using testing::ElementsAre;

constexpr int FIREBALL_PACK = 1;

const Booster& goods() {
    return *ShopListItems::getBoosterById(FIREBALL_PACK);
}

/// Sells one item, as the kit wants it done.
class Stall : public DialogOf<BuyBoosterData, KitDialog> {
public:
    Stall() : DialogOf({.pack = DialogPacks::SUNDRY, .node = "PopupBuyBooster"}) {}

private:
    void onConstructComplete() override {
        closeButton();
        lockable(priceButton("BtnBuyCoins", &goods(), [this] { buy(); }));
        DialogOf::onConstructComplete();
    }

    void onShowComplete() override {
        DialogOf::onShowComplete();
        resumePurchase(data().autoBuy, [this](int) { buy(); });
    }

    void buy() {
        buyForCoins(goods(), data().autoBuy, "stall", [this] { hide(); });
    }
};

class Bragging : public DialogOf<NoData, KitDialog> {
public:
    Bragging() : DialogOf({.pack = DialogPacks::LEVEL, .node = "PopupLevelWinV"}) {}

private:
    void onConstructComplete() override {
        shareButton("ElementsLevelWin.BtnTell", [this] { postThenHide({.action = FBAction::COMPLETE_A_LEVEL}, 7); });
        _stars = StarRow(sprite("ElementsLevelWin"), 2);
        _stars.darken();
        _stars.sway();
        DialogOf::onConstructComplete();
    }

    void onShowComplete() override {
        DialogOf::onShowComplete();
        _stars.reveal();
    }

    StarRow _stars;
};

constexpr DialogKey<> BRAGGING{"Bragging"};

class Kit : public kit::DialogTest {
protected:
    Kit() {
        DialogManager::addRows({DialogRow::of<Stall>(Dialogs::PopupBuyBooster), DialogRow::of<Bragging>(BRAGGING)});
        replaceByBlank(Dialogs::PopupBuyCoins);
    }

    /// Taps the price with a coin too few, and closes the coin shop with that many.
    void returnFromCoinShopWith(int coins) {
        Showroom::changeUser({{"coins", price - 1}});
        show(Dialogs::PopupBuyBooster);
        click("BtnBuyCoins");
        settle();
        ASSERT_EQ(openDialog(), Dialogs::PopupBuyCoins);
        EXPECT_EQ(openData<BuyCoinsData>().needCoins, price);

        Showroom::changeUser({{"coins", coins}});
        DialogManager::showDialog(openData<BuyCoinsData>().dialog);
        pressBack();
        step(3000);
    }

    const int price = goods().chargedPrice();
};

TEST_F(Kit, BackFromTheCoinShopThePurchaseIsMadeOnce) {
    returnFromCoinShopWith(3 * price);
    EXPECT_EQ(openDialog(), DialogId());
    EXPECT_EQ(player().coins(), 2 * price);
    EXPECT_EQ(UserBoosters::getCountById(FIREBALL_PACK), goods().getCount());
}

TEST_F(Kit, CoinsThatAreStillShortLeadToNoSecondCoinShop) {
    returnFromCoinShopWith(price - 1);
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyBooster);
    EXPECT_EQ(openData<BuyBoosterData>().autoBuy, 0);
    click("BtnBuyCoins");
    settle();
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyCoins);
}

TEST_F(Kit, APriceThatHasRisenIsShownAndNotCharged) {
    const auto sale = make<Booster>(
        Value::object({{"id", 1}, {"price", 50}, {"duration", 5}, {"first_buy", Value::object({{"price", 20}})}}));
    Sprite& face = show(BRAGGING).sprite("ElementsLevelWin");
    face.add(make<TextField>(100, 100, "", ""));
    face.children().back()->setName("txt");
    int bought = 0;
    const auto button = make<PriceButton>(face, sale, [&] { ++bought; });
    EXPECT_EQ(button->text(), "20");
    step(6000);
    button->onClick();
    EXPECT_EQ(button->text(), "50");
    EXPECT_EQ(bought, 0);
    button->onClick();
    EXPECT_EQ(bought, 1);
}

TEST_F(Kit, SharingPostsOnceAndCloses) {
    const auto facebook = kit::FakeNetwork::logIn("77");
    facebook->answerMs = 200;
    step(2000);
    show(BRAGGING);
    click("BtnTell");
    EXPECT_FALSE(canTouch("BtnTell"));
    step(1000);
    EXPECT_THAT(facebook->posts, ElementsAre("complete_a_level"));
    EXPECT_EQ(openDialog(), DialogId());
}

TEST_F(Kit, TheEarnedStarsLightUpOneAfterAnother) {
    show(BRAGGING);
    const auto lit = [] {
        std::vector<double> alphas;
        for (const char* star : {"StarActivePopup1", "StarActivePopup2", "StarActivePopup3"})
            alphas.push_back(nodeAt(star).visible() ? nodeAt(star).alpha() : 0);
        return alphas;
    };
    step(250);
    EXPECT_THAT(lit(), ElementsAre(testing::DoubleNear(0.5, 0.2), 0, 0));
    step(2000);
    EXPECT_THAT(lit(), ElementsAre(1, 1, 0));
}

} // namespace
} // namespace game
