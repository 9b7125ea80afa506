#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "kit/DialogTest.h"
#include "kit/Gestures.h"
#include "player/User.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "server/Connection.h"
#include "shop/boosters/ShopTab.h"
#include "showroom/Inspection.h"
#include "showroom/Market.h"
#include "state/ServerClock.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/shop/ShopItemRenderer.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;

constexpr int FIREBALLS = 1;
constexpr int TORNADOES = 2;
constexpr int DAY = 86'400;
constexpr const char* TORNADO_SALE = R"([{"id": 2, "name": "a", "sale": 30, "available_count": 1, "timeleft": 600}])";

class BoosterShop : public kit::DialogTest {
protected:
    BoosterShop() { Showroom::priceCoinPacks(); }

    static std::vector<int> idsOfTab(int tab) {
        std::vector<int> ids;
        for (const Booster* item : ShopTab::all()[tab].contents())
            ids.push_back(item->id());
        return ids;
    }
    static ShopItemRenderer* findRow(int id, DisplayObject& below) {
        if (auto* row = dynamic_cast<ShopItemRenderer*>(&below))
            return row->data().booster->id() == id && Inspection::touchPlace(*row) ? row : nullptr;
        if (Sprite* group = below.asSprite())
            for (DisplayObject* child : group->children())
                if (ShopItemRenderer* row = findRow(id, *child))
                    return row;
        return nullptr;
    }
    static bool showsRow(int id) { return findRow(id, nodeAt("ContainerItems")); }
    static ShopItemRenderer& row(int id) {
        if (!showsRow(id))
            throw Error(concat("No row shows ", id));
        return *findRow(id, nodeAt("ContainerItems"));
    }
    static std::vector<std::string> textsOf(int id) { return Inspection::textsOf(row(id)); }
    static void tapIn(int id, const char* name) {
        kit::tap(&kit::node(name, &row(id)));
        step(2000);
    }
    /// As slowly as a hand moves it.
    static void dragMouse(double way, Point from = kit::Spot("ContainerDots").point - Point{500, 0}) {
        input().down(Input::MOUSE, from.x, from.y);
        for (int frame = 0; frame <= 100; ++frame) {
            input().move(Input::MOUSE, from.x, from.y + way * frame / 100);
            stepFrames(1);
        }
        input().up(Input::MOUSE);
        step(600);
    }
};

TEST_F(BoosterShop, ListsOneSubscriptionFirstThenTheDearestAndLastWhatIsLocked) {
    Showroom::changeUser({{"mirel_level", 1008}, {"register_time_sec", ServerClock::getUnixTime() - 7 * DAY + 60}});
    EXPECT_THAT(idsOfTab(0), ElementsAre(114, 3, 101, 1, 4, 2));
    EXPECT_THAT(idsOfTab(1), ElementsAre(114));
    EXPECT_THAT(idsOfTab(2), ElementsAre(1, 3, 4, 2));
    step(61'000);
    EXPECT_THAT(idsOfTab(1), ElementsAre(110));
    UserBoosters::addToBooster(113, 1, DAY);
    EXPECT_THAT(idsOfTab(0), ElementsAre(3, 101, 1, 113, 4, 2));
}

TEST_F(BoosterShop, ASlowMouseTurnsOnePageADrag) {
    show(Dialogs::PopupShop);
    dragMouse(-200);
    EXPECT_TRUE(showsRow(FIREBALLS) && !showsRow(TORNADOES));
    dragMouse(20);
    EXPECT_TRUE(showsRow(FIREBALLS));
    dragMouse(200);
    EXPECT_TRUE(showsRow(TORNADOES) && !showsRow(FIREBALLS));
}

TEST_F(BoosterShop, ADragThatTakesAPriceAlongBuysNothingAndADoubleTapOnItBuysOnce) {
    Connection::sendAddCoins(400);
    show(Dialogs::PopupShop({.tab = 2}));
    const auto price = [] { return kit::Spot(&kit::node("Btn1GreenV", &row(3))).point; };
    const int coins = player().coins();
    const double rowHeight = kit::Spot(&row(3)).point.y - kit::Spot(&row(FIREBALLS)).point.y;
    dragMouse(-rowHeight, price());
    EXPECT_TRUE(showsRow(TORNADOES));
    EXPECT_EQ(player().coins(), coins);

    const Point place = price();
    kit::tap(place);
    step(100);
    kit::tap(place);
    step(2000);
    EXPECT_EQ(player().coins(), coins - ShopListItems::getBoosterById(3)->chargedPrice());
}

TEST_F(BoosterShop, ComesBackFromTheCoinShopOnItsTabAndPageAndBuysOnce) {
    show(Dialogs::PopupShop);
    click("ContainerIcon3");
    dragMouse(-200);
    tapIn(TORNADOES, "Btn1GreenV");
    EXPECT_EQ(openData<BuyCoinsData>().needCoins, 119);
    click("BtnCloseViolet");
    step(3000);
    EXPECT_EQ(text("tfTitle"), "BOOSTERS");
    EXPECT_TRUE(showsRow(3) && showsRow(4) && !showsRow(FIREBALLS));

    tapIn(TORNADOES, "Btn1GreenV");
    Connection::sendAddCoins(200);
    step(4000);
    EXPECT_THAT(textsOf(TORNADOES), Contains("3"));
    EXPECT_EQ(text("PnaelCoinsPopup.tfCount"), "181");

    click("BtnAdd");
    step(2000);
    click("BtnCloseViolet");
    step(3000);
    EXPECT_EQ(text("tfTitle"), "ALL");
    EXPECT_EQ(player().coins(), 181);
}

TEST_F(BoosterShop, ALockedRowOnlyTellsItsLevel) {
    Showroom::changeUser({{"mirel_level", 1006}});
    show(Dialogs::PopupShop({.tab = 2}));
    kit::tap(&kit::node("Btn1GreenV", &row(3)));
    EXPECT_THAT(Inspection::textsOf(stage()), Contains("Opens at level 8"));
    EXPECT_FALSE(Inspection::isSeen(kit::node("BtnBoosterInfo", &row(3))));
    EXPECT_EQ(player().coins(), Showroom::COINS);
}

TEST_F(BoosterShop, ASubscriptionCountsDownAndGivesItsPlaceUpWhenItEnds) {
    Showroom::changeUser({{"register_time_sec", ServerClock::getUnixTime() - 8 * DAY}});
    // The row has a tick of its own, which finds the end before or after the player's does.
    for (const int offsetMs : {0, 250, 500, 750}) {
        SCOPED_TRACE(offsetMs);
        UserBoosters::addToBooster(114, 1, 20);
        step(offsetMs);
        show(Dialogs::PopupShop({.tab = 1}));
        const std::vector<std::string> before = textsOf(114);
        EXPECT_FALSE(Inspection::isSeen(kit::node("Btn1GreenV", &row(114))));
        step(2000);
        EXPECT_NE(textsOf(114), before);
        step(20'000);
        EXPECT_THAT(textsOf(110), testing::UnorderedElementsAre("VIP status", "30 days", "599"));
        pressBack();
        settle();
    }
}

TEST_F(BoosterShop, TheAmuletOfLifeStaysForSaleBesideASubscription) {
    Showroom::changeUser({{"mirel_level", 1008}, {"register_time_sec", ServerClock::getUnixTime()}});
    UserBoosters::addToBooster(114, 1, DAY);
    show(Dialogs::PopupShop({}));
    EXPECT_FALSE(Inspection::isSeen(kit::node("Btn1GreenV", &row(114))));
    EXPECT_TRUE(Inspection::isSeen(kit::node("Btn1GreenV", &row(ShopListItems::AMULET_OF_LIFE))));
}

TEST_F(BoosterShop, ARowFollowsItsSaleToTheEnd) {
    show(Dialogs::PopupShop);
    Showroom::startSales(TORNADO_SALE);
    EXPECT_THAT(textsOf(TORNADOES), testing::IsSupersetOf({"83", "-30%"}));
    tapIn(TORNADOES, "Btn1GreenV");
    EXPECT_EQ(player().coins(), Showroom::COINS - 83);
    EXPECT_THAT(textsOf(TORNADOES), testing::UnorderedElementsAre("Tornado", "x3", "3", "119"));
}

TEST_F(BoosterShop, ASaleOfTheCatalogTellsItsPercentAndALimitWithoutAPriceIsNone) {
    ShopListItems::initList(
        {parseJson(R"({"id": 1, "name": "fireball", "type": "booster", "price": 59, "count": 3, "photo": "booster_fire",
                       "action_price": 20, "action_end_date": "2037-12-31"})"),
         parseJson(R"({"id": 2, "name": "tornado", "type": "booster", "price": 119, "count": 3,
                       "photo": "booster_tornado", "action_left_time": 600, "action_limit_buy": 3})")});
    show(Dialogs::PopupShop);
    EXPECT_THAT(textsOf(FIREBALLS), testing::UnorderedElementsAre("Fireball", "x3", "20", "-66%"));
    EXPECT_THAT(textsOf(TORNADOES), testing::UnorderedElementsAre("Tornado", "x3", "119"));
}

TEST_F(BoosterShop, ARowSellsCraftItemsByThreeAndKeepsNothingOfTheItemBefore) {
    const auto logs = [](int level, int saleSeconds = 0) {
        Value entry = Value::object({{"id", 7}, {"name", "logs"}, {"price", 4}, {"level", level}});
        if (saleSeconds > 0)
            entry.set("action_price", 3).set("action_left_time", saleSeconds);
        return ShopItem{.craftItem = make<CraftItemData>(entry)};
    };
    const auto shown = make<ShopItemRenderer>();
    stage().add(shown);
    shown->setData(logs(50));
    EXPECT_TRUE(Inspection::isSeen(kit::node("icon_lock", shown)));
    shown->setData(logs(0));
    EXPECT_THAT(Inspection::textsOf(*shown), testing::IsSupersetOf({"12", "x3"}));
    EXPECT_TRUE(kit::reachable(&kit::node("Btn1GreenV", shown)));
    shown->setData(logs(0, 600));
    EXPECT_THAT(Inspection::textsOf(*shown), testing::IsSupersetOf({"9", "-25%"}));
}

TEST_F(BoosterShop, TheInformationButtonLeadsToADialogThatSellsTheItem) {
    show(Dialogs::PopupShop({.page = 1}));
    tapIn(FIREBALLS, "BtnBoosterInfo");
    EXPECT_EQ(text("tfTitle"), "Fireball");
    click("BtnBuyCoins");
    kit::tap("BtnBuyCoins");
    settle();
    EXPECT_EQ(UserBoosters::getCountById(FIREBALLS), 3);
    EXPECT_EQ(openDialog(), DialogId());
}

TEST_F(BoosterShop, ThatDialogShowsThePackOfABoardBoosterAndSellsNoSecondSubscription) {
    show(Dialogs::PopupBuyBooster({.item = ShopListItems::BOOSTER_TORNADO}));
    EXPECT_EQ(text("BtnBuyCoins.tfCount"), "119");
    pressBack();
    settle();
    UserBoosters::addToBooster(114, 1, DAY);
    show(Dialogs::PopupBuyBooster({.item = 110}));
    EXPECT_FALSE(isSeen("BtnBuyCoins"));
}

TEST_F(BoosterShop, APriceThatRoseIsShownAndNotChargedAlsoAfterTheCoinShop) {
    Showroom::changeUser({{"coins", 0}});
    Showroom::startSales(TORNADO_SALE);
    show(Dialogs::PopupShop);
    tapIn(TORNADOES, "BtnBoosterInfo");
    click("BtnBuyCoins");
    step(2000);
    EXPECT_EQ(openData<BuyCoinsData>().needCoins, 83);
    Showroom::startSales("[]");
    Connection::sendAddCoins(500);
    step(4000);
    EXPECT_EQ(text("BtnBuyCoins.tfCount"), "119");
    EXPECT_EQ(player().coins(), 500);
    click("BtnBuyCoins");
    settle();
    EXPECT_EQ(player().coins(), 500 - 119);
}

TEST_F(BoosterShop, TheSaleDialogBuysAfterItsDetourAndEndsWithItsAction) {
    Showroom::changeUser({{"coins", 0}});
    Showroom::startSales(TORNADO_SALE);
    show(Dialogs::PopupSaleShop({.booster = TORNADOES}));
    EXPECT_THAT(texts(), testing::IsSupersetOf({"83", "119", "-30%", "x3"}));
    click("BtnBuyCoins");
    step(2000);
    Connection::sendAddCoins(83);
    step(5000);
    EXPECT_EQ(UserBoosters::getCountById(TORNADOES), 3);
    EXPECT_EQ(openDialog(), DialogId());

    EXPECT_EQ(Showroom::show(Dialogs::PopupSaleShop({.booster = TORNADOES})), nullptr) << "it is bought up";
    EXPECT_EQ(Showroom::show(Dialogs::PopupSaleShop), nullptr);

    Showroom::startSales(R"([{"id": 1, "name": "b", "sale": 10, "available_count": 1, "timeleft": 600}])");
    show(Dialogs::PopupSaleShop({.booster = FIREBALLS}));
    Showroom::startSales("[]");
    settle();
    EXPECT_EQ(openDialog(), DialogId());
}

} // namespace
} // namespace game
