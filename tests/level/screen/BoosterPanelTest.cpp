#include "LevelScreenTest.h"
#include "assets/TesselAssets.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "kit/Packs.h"
#include "level/witch/WitchContainer.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/GameScreenEvent.h"
#include "player/catalog/Booster.h"
#include "player/catalog/ShopListItems.h"
#include "server/Connection.h"
#include "ui/hint/HintMarker.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using kit::tap;

struct BoosterButtons : LevelScreenTest {
    static int priceOf(int id) { return ShopListItems::getBoosterById(id)->chargedPrice(); }
    static void aimAt(Slot slot) {
        step(300);
        Finger::tap(slot);
        stepFrames(3);
    }
};

TEST_F(BoosterButtons, ABoosterIsBoughtThenUsedAndOneThatIsLockedOnlyTellsItsLevel) {
    begin({.mirelLevel = 1005, .coins = 500});
    play(BOARD, "{}", 1003);
    tap("ItemBooster2");
    EXPECT_TRUE(seen("Hint"));
    EXPECT_FALSE(seen("ItemBooster2/IconAdd") || seen("ItemBooster2/Counter"));

    const int price = priceOf(BOOSTER_FIREBALL);
    EXPECT_TRUE(seen("ItemBooster1/IconAdd"));
    EXPECT_EQ(textOf("ItemBooster1/IconAdd/txt"), std::to_string(price));
    tap("ItemBooster1");
    step(2100);
    const int bought = UserBoosters::getCountById(BOOSTER_FIREBALL);
    EXPECT_EQ(textOf("PanelCoins/tfCount"), std::to_string(500 - price));
    EXPECT_EQ(textOf("ItemBooster1/Counter/txt"), std::to_string(bought));
    EXPECT_FALSE(seen("PanelApplyBooster"));

    tap("ItemBooster1");
    EXPECT_TRUE(seen("PanelApplyBooster/17") && seen("BtnNotUsedV"));
    EXPECT_FALSE(seen("ItemBooster1") || seen("PanelApplyBooster/18") || seen("BtnUseV"));
    step(300);
    tap("BtnNotUsedV");
    settle();
    EXPECT_EQ(UserBoosters::getCountById(BOOSTER_FIREBALL), bought);

    step(300);
    tap("ItemBooster1");
    aimAt({0, 0});
    tap("BtnUseV");
    step(5000);
    EXPECT_EQ(UserBoosters::getCountById(BOOSTER_FIREBALL), bought - 1);
    EXPECT_GE(game().victoryCondition()->countID(FRUIT_RED), 1);
    EXPECT_TRUE(kit::reachable(&kit::node("ItemBooster1")));
    EXPECT_THAT(log->takeFaults(), testing::IsEmpty());
}

TEST_F(BoosterButtons, ADoubleTapHitsNothingThatTakesThePlaceOfTheButton) {
    begin({.coins = 500});
    play(BOARD);
    const auto tapTwice = [&](const char* button) {
        const Point place = kit::Spot(button).point;
        for (int taps = 0; taps < 2; ++taps) {
            tap(place);
            step(100);
        }
        step(1000);
    };
    tapTwice("ItemBooster1");
    const int coins = player().coins();
    EXPECT_EQ(coins, 500 - priceOf(BOOSTER_FIREBALL));
    EXPECT_FALSE(seen("PanelApplyBooster")) << "it was bought, not used";
    tapTwice("ItemBooster1");
    EXPECT_TRUE(seen("PanelApplyBooster"));
    tapTwice("BtnNotUsedV");
    EXPECT_FALSE(seen("PanelApplyBooster"));
    EXPECT_EQ(player().coins(), coins);
}

TEST_F(BoosterButtons, APriceThatHasRisenIsShownAndNotCharged) {
    begin({.coins = 500});
    ShopListItems::initList({parseJson(R"({"id": 17, "type": "level", "photo": "booster_fire", "price": 50,
                                           "duration": 60, "first_buy": {"price": 20}})")});
    play(BOARD);
    EXPECT_EQ(textOf("ItemBooster1/IconAdd/txt"), "20");
    step(60'000);
    for (const int coins : {500, 450}) {
        tap("ItemBooster1");
        step(1000);
        EXPECT_EQ(textOf("ItemBooster1/IconAdd/txt"), "50");
        EXPECT_EQ(player().coins(), coins);
    }
}

TEST_F(BoosterButtons, WithoutCoinsTheShopOpensOnceAndItsCoinsBuyTheBooster) {
    begin({.coins = 0});
    play(BOARD);
    const int price = priceOf(BOOSTER_TORNADO);
    for (const int boughtCoins : {0, price}) {
        tap("ItemBooster4");
        settle();
        const BuyCoinsData shop = dataOf(Dialogs::PopupBuyCoins);
        EXPECT_EQ(shop.needCoins, price);
        Connection::sendAddCoins(boughtCoins);
        closeDialog();
        shop.closeCallback();
        step(1000);
        EXPECT_FALSE(openDialog());
        EXPECT_EQ(UserBoosters::hasBooster(BOOSTER_TORNADO), boughtCoins > 0);
    }
}

TEST_F(BoosterButtons, TheTutorialsTornadoIsFreeAndTellsEachStep) {
    struct Teacher : LevelTutorial {
        bool onScreen() const override { return true; }
        bool isFreeBooster(int id) const override { return id == BOOSTER_TORNADO; }
    };
    begin({.coins = 0});
    play(BOARD, TIMED);
    levelHost().tutorial = make<Teacher>();
    game().holdClock(FruitGame::ClockHold::Tutorial, true);
    int steps = 0;
    screen().on(GameScreenEvent::USE_BOOSTER_TUTOR, log, [&] { ++steps; });
    screen().setBoosterTutorial(BOOSTER_TORNADO);
    EXPECT_TRUE(seen("TutorialGlow") && !seen("ItemBooster4/IconAdd"));

    tap("ItemBooster4");
    aimAt({0, 0});
    tap(screen().getApplyButton());
    step(2000);
    EXPECT_FALSE(seen("TutorialGlow") || seen("BtnUseV") || seen("BtnNotUsedV"));
    aimAt({3, 3});
    tap(screen().getApplyButton());
    step(5000);
    EXPECT_EQ(steps, 3);
    EXPECT_EQ(left(), 40);
    screen().clearBoosterTutorial(BOOSTER_TORNADO);
    EXPECT_TRUE(seen("ItemBooster4/IconAdd"));
}

struct AssistantWitch : BoosterButtons {
    void meetHer(int coins) {
        begin({.mirelLevel = 1005, .coins = coins});
        TesselAssets::instance().loadTutorialAssets();
        kit::loadPacks({TesselAtlas::ATLAS_WITCH});
        play(BOARD, R"({"moveLimit": 6})", 1003);
        const auto place = make<Sprite>();
        place->setPosition(0, 330);
        screen().add(place);
        witch = make<WitchContainer>(place);
    }
    bool isIdle() const { return witch->getAnimation()->state() == WitchGameAnimation::WITCH_STATE_IDLE; }
    static void tapOffer() { input().tap(kit::Spot("hint_marker").point.x, kit::Spot("hint_marker").point.y); }

    Ref<WitchContainer> witch;
};

TEST_F(AssistantWitch, OffersABoosterWhenMovesRunShortSellsItOnceAndThenRests) {
    meetHer(500);
    step(40'000);
    EXPECT_TRUE(isIdle());

    matchRed();
    step(25'000);
    const int price = priceOf(BOOSTER_FIREBALL);
    tapOffer();
    tapOffer();
    step(500);
    EXPECT_EQ(player().coins(), 500 - price);
    EXPECT_TRUE(screen().checkUseBooster());
    aimAt({4, 4});
    EXPECT_TRUE(isIdle());

    game().restartLevel();
    settle();
    matchRed();
    step(3000);
    EXPECT_FALSE(isIdle()) << "a new play";
    EXPECT_THAT(log->takeFaults(), testing::IsEmpty());
}

TEST_F(AssistantWitch, SendsAPlayerWithoutCoinsToTheShopAndGivesWhatIsOwnedAtOnce) {
    meetHer(0);
    matchRed();
    step(3000);
    tapOffer();
    settle();
    ASSERT_EQ(openDialog(), Dialogs::PopupBuyCoins);
    Connection::sendAddCoins(priceOf(BOOSTER_FIREBALL));
    closeDialog();
    step(500);
    EXPECT_EQ(player().coins(), 0);
    EXPECT_TRUE(screen().checkUseBooster());
    screen().boosters().onBoosterCancelHandler();
    settle();

    tapOffer();
    step(500);
    EXPECT_TRUE(screen().checkUseBooster());
    aimAt({4, 4});
    EXPECT_TRUE(isIdle());
}

TEST_F(AssistantWitch, SaysWhenHerBoosterHasBecomeDearerAndSellsItThen) {
    meetHer(500);
    ShopListItems::initList({parseJson(R"({"id": 1, "name": "fireball", "type": "booster", "photo": "booster_fire"})"),
                             parseJson(R"({"id": 17, "type": "level", "photo": "booster_fire", "price": 50,
                                           "duration": 60, "first_buy": {"price": 20}})")});
    const auto hint = [] { return dynamic_cast<HintMarker&>(kit::node("hint_marker")).hint(); };
    matchRed();
    step(3000);
    EXPECT_THAT(hint(), testing::HasSubstr("20"));
    step(60'000);
    for (const int coins : {500, 450}) {
        tapOffer();
        step(500);
        EXPECT_THAT(hint(), testing::HasSubstr("50"));
        EXPECT_EQ(player().coins(), coins);
    }
}

} // namespace
} // namespace game
