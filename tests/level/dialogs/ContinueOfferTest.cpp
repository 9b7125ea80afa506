#include "LostLevelTest.h"
#include "Refusals.h"
#include "device/VideoOfferManager.h"
#include "engine/time/App.h"
#include "kit/FakeNetwork.h"
#include "level/dialogs/loss/FriendToAsk.h"
#include "match3/board/FruitField.h"
#include "match3/elements/bombs/Bomb.h"
#include "social/friends/FriendsLock.h"
#include "state/PlaySeries.h"
#include "state/ServerClock.h"
#include "ui/root/PopupConnection.h"

namespace game {
namespace {

class Offer : public LostLevelTest {
protected:
    static constexpr const char* BOARD_WITH_BOMB = "r g r y b\n"
                                                   "b r y w g\n"
                                                   "w y b g w\n"
                                                   "# # # # #\n"
                                                   "v v w v yBomb";

    static void beHereFor(int days) {
        Showroom::changeUser({{"register_time_sec", ServerClock::getUnixTime() - days * 24.0 * 60 * 60 - 60}});
    }
    static void haveVideos(std::string_view answers = R"([{"after": 3000, "ok": true}])") {
        kit::scriptServices(concat(R"({"video.available": [{"ok": true}], "video.show": )", answers, "}"));
        VideoOfferManager::registerProvider({VideoProvider::VUNGLE});
    }
    static int bombSteps() { return static_cast<Bomb*>(game().field()->getBombs().at(0))->lives(); }
};

TEST_F(Offer, CoinsBuyFiveMovesAgainAndAgainUntilThePlayerDeclines) {
    begin({.coins = 500});
    moveOnceIn(ONE_MOVE);
    for (int bought = 1; bought <= 2; ++bought) {
        ASSERT_EQ(openDialog(), Dialogs::PopupPrefailMobile);
        EXPECT_EQ(textOf("Btn5Green/txt"), concat(priceOf(ShopListItems::BOOST_MOVES)));
        EXPECT_TRUE(seen("BlockMoves") && !seen("BlockTime") && !seen("BgItemPrefail2") && !seen("VideoMovesBlock"));
        kit::tap("Btn5Green");
        kit::tap("Btn5Green");
        pressBack(); // too late
        step(2000);
        EXPECT_EQ(left(), 5);
        EXPECT_EQ(player().coins(), 500 - bought * priceOf(ShopListItems::BOOST_MOVES));
        moveUntilADialog();
    }
    click("BtnCloseViolet");
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelLoss);
    EXPECT_EQ(playSeries().seriesLoss, 1);
}

TEST_F(Offer, TimeIsSoldUpToTheLevelsLimitAndTheClockRunsOn) {
    begin({});
    moveOnceIn(R"({"gameType": "time", "timeLimit": 20})");
    stepUntil([] { return bool(openDialog()); }, 60'000);
    step(10'000);
    EXPECT_TRUE(seen("BlockTime"));
    click("Btn5Green");
    EXPECT_EQ(left(), 20);
    EXPECT_EQ(player().coins(), 100 - priceOf(ShopListItems::ADD_TIME));
    step(3100);
    EXPECT_EQ(left(), 17);
}

TEST_F(Offer, ABombIsWoundUpAndTheMovesComeWithIt) {
    begin({});
    moveOnceIn(R"({"moveLimit": 9, "bombsConfig": {"quantity": 1}})", BOARD_WITH_BOMB);
    EXPECT_TRUE(seen("BlockBomb"));
    click("Btn5Green");
    EXPECT_EQ(bombSteps(), 5);
    EXPECT_EQ(left(), 8 + 5);
    EXPECT_EQ(player().coins(), 100 - priceOf(ShopListItems::ADD_BOMB_LIVES));
}

TEST_F(Offer, TheLevelWaitsBehindTheCoinShopAndWhatWasWantedIsBoughtOnce) {
    for (const char* level : {ONE_MOVE, BOSS}) {
        SCOPED_TRACE(level);
        restart();
        servers.connect();
        begin({.coins = 0});
        moveOnceIn(level);
        const DialogId offer = openDialog();
        const int price = priceOf(ShopListItems::BOOST_MOVES);

        click("Btn5Green");
        EXPECT_EQ(dataOf(Dialogs::PopupBuyCoins).needCoins, price);
        step(20'000);
        returnTo(dataOf(Dialogs::PopupBuyCoins).dialog);
        ASSERT_EQ(openDialog(), offer) << "still short, it stays";

        click("PnaelCoinsPopup/BtnAdd");
        EXPECT_EQ(dataOf(Dialogs::PopupBuyCoins).needCoins, 0);
        Connection::sendAddCoins(price);
        returnTo(dataOf(Dialogs::PopupBuyCoins).dialog);
        ASSERT_EQ(openDialog(), offer) << "the plus buys nothing by itself";

        Showroom::changeUser({{"coins", 1}});
        click("Btn5Green");
        Connection::sendAddCoins(price);
        returnTo(dataOf(Dialogs::PopupBuyCoins).dialog);
        EXPECT_FALSE(openDialog());
        EXPECT_EQ(left(), 5);
        EXPECT_EQ(player().coins(), 1);
    }
}

TEST_F(Offer, ItsCoinsPanelLightsUpInThePlaceOfTheLevelsAndDoesNotSlide) {
    for (const char* level : {ONE_MOVE, BOSS}) {
        SCOPED_TRACE(level);
        restart();
        servers.connect();
        begin({});
        play(BOARD, level);
        const auto watch = make<Object>();
        int slides = 0, slidesAlong = 0; // frames
        app().on("frame", watch, [&] {
            const TesselBaseDialog* offer = DialogManager::currentDialog();
            if (!offer || !offer->request().record<PrefailData>() || offer->dialogActive)
                return;
            ++slides;
            slidesAlong += seen("PnaelCoinsPopup");
        });

        const Rect place = kit::node("PanelCoins").boundsIn(nullptr);
        swap({1, 1}, {1, 0});
        ASSERT_TRUE(seen("PnaelCoinsPopup"));
        const Rect here = kit::node("PnaelCoinsPopup").boundsIn(nullptr);
        EXPECT_LT((here.center() - place.center()).length(), 1);
        EXPECT_NEAR(here.width, place.width, 1);
        Connection::sendAddCoins(11);
        step(100);
        EXPECT_EQ(textOf("PnaelCoinsPopup/tfCount"), "111");
        click("PnaelCoinsPopup/BtnAdd");
        EXPECT_EQ(openDialog(), Dialogs::PopupBuyCoins);
        EXPECT_GT(slides, 50) << "in and out";
        EXPECT_EQ(slidesAlong, 0);
    }
}

TEST_F(Offer, ARefusedPurchaseLeavesItOpenForAnotherTry) {
    begin({});
    for (const char* level : {ONE_MOVE, BOSS}) {
        moveOnceIn(level);
        Refusals::failNextPurchase();
        click("Btn5Green");
        ASSERT_TRUE(openDialog());
        EXPECT_EQ(left(), 0);
        Showroom::changeUser({{"coins", 100}});
        click("Btn5Green");
        EXPECT_EQ(left(), 5);
        game().quit();
        settle();
    }
}

TEST_F(Offer, CoinsFromTheStoreAreSpentOnItAtOnce) {
    const Value user = Value::object({{"mirel_level", 1020}, {"coins", 10}, {"isSplashShowed", true}});
    kit::launchGame(servers, {.user = user, .options = {.practice = true}});
    kit::useBlankMap();
    ASSERT_TRUE(kit::stepToFirstScreen());
    moveOnceIn(ONE_MOVE);
    click("Btn5Green");
    click("ItemCoinsPack1/Btn");
    step(1000);
    kit::tap("MessageCard/BtnYes");
    step(5000);
    if (openDialog() == Dialogs::PopupCoinsReceived)
        pressBack();
    step(5000);
    EXPECT_FALSE(openDialog());
    EXPECT_EQ(left(), 5);
    EXPECT_EQ(player().coins(), 10 + 25 - priceOf(ShopListItems::BOOST_MOVES));
}

TEST_F(Offer, SecondsThatLandBehindItDoNotLoseTheLevel) {
    begin({.coins = 0});
    moveOnceIn(R"({"gameType": "time", "timeLimit": 40})");
    stepUntil([] { return bool(openDialog()); }, 60'000);
    settle();
    game().loseCondition()->setLeft(3);
    click("Btn5Green");
    Connection::sendAddCoins(priceOf(ShopListItems::ADD_TIME));
    returnTo(dataOf(Dialogs::PopupBuyCoins).dialog);
    EXPECT_FALSE(openDialog());
    EXPECT_GT(left(), 30);
}

TEST_F(Offer, TheFreeWaysAreForThoseWhoHaveStayedAndNeverPaid) {
    struct Case {
        int days, paid;
        bool friends, video;
    };
    begin({});
    haveVideos();
    moveOnceIn(ONE_MOVE);
    for (const Case one : {Case{1, 0, false, false},
                           {2, 0, false, true},
                           {4, 0, true, true},
                           {9, 1, false, false},
                           {-999, 0, true, true}}) { // the clock was ahead
        click("PnaelCoinsPopup/BtnAdd");
        beHereFor(one.days);
        Showroom::changeUser({{"is_paid", one.paid}});
        returnTo(dataOf(Dialogs::PopupBuyCoins).dialog);
        EXPECT_EQ(seen("BgItemPrefail2"), one.friends) << one.days;
        EXPECT_EQ(seen("VideoMovesBlock"), one.video) << one.days;
    }
}

TEST_F(Offer, AVideoGivesThreeOnceAPlayAndOnlyWhenItWasWatched) {
    begin({});
    beHereFor(9);
    haveVideos(R"([{"after": 100, "fail": "No fill"}, {"after": 3000, "ok": true}])");
    moveOnceIn(R"({"moveLimit": 1, "bombsConfig": {"quantity": 9}})", BOARD_WITH_BOMB);
    EXPECT_TRUE(seen("BlockMovesBomb"));
    click("ButtonVideo");
    EXPECT_TRUE(PopupConnection::isShow());
    step(5000);
    ASSERT_EQ(left(), 0);

    click("ButtonVideo");
    pressBack();
    kit::tap("Btn5Green");
    step(5000);
    EXPECT_FALSE(openDialog());
    EXPECT_EQ(left(), 3);
    EXPECT_EQ(bombSteps(), 8 + 3);
    EXPECT_EQ(player().coins(), 100);

    moveUntilADialog();
    ASSERT_EQ(openDialog(), Dialogs::PopupPrefailMobile);
    EXPECT_FALSE(seen("VideoMovesBlock") || seen("BgItemPrefail2"));
    click("BtnCloseViolet");
    click("BtnReplay");
    moveUntilADialog();
    EXPECT_TRUE(seen("VideoMovesBlock") && seen("BgItemPrefail2")) << "a new play";
}

TEST_F(Offer, AFirstLoginGivesThreeMovesAndThenAFriendDoes) {
    begin({});
    beHereFor(9);
    kit::scriptServices(R"({"social.supported": [{"ok": true}], "social.graph": [{"ok": {"object": {"id": "77"}}}],
                            "social.login": [{"fail": "Cancel"}, {"ok": {"token": "t"}}]})");
    const auto facebook = kit::FakeNetwork::install("77", {}, {kit::person("1"), kit::person("2")});
    moveOnceIn(ONE_MOVE);
    click("BtnEnterBlue");
    step(5000);
    ASSERT_EQ(left(), 0);
    click("BtnEnterBlue");
    step(5000);
    ASSERT_EQ(left(), 3);

    beHereFor(9);
    moveUntilADialog();
    ASSERT_TRUE(seen("Button3Green2") && !seen("BtnEnterBlue"));
    const std::string first = FriendToAsk::instance().id();
    using Outcome = kit::FakeNetwork::RequestOutcome;
    for (const Outcome outcome : {Outcome::Fails, Outcome::ReachesNobody, Outcome::Cancelled}) {
        EXPECT_EQ(FriendToAsk::instance().id(), first);
        facebook->requestOutcome = outcome;
        click("Button3Green2");
        ASSERT_EQ(left(), 0);
    }
    const std::string second = FriendToAsk::instance().id();
    EXPECT_NE(second, first);
    facebook->requestOutcome = Outcome::Sent;
    click("Button3Green2");
    EXPECT_EQ(left(), 3);
    EXPECT_TRUE(FriendsLock::instance().isLocked(second, Connection::FRIEND_REQUEST_INVITE));

    moveUntilADialog();
    EXPECT_FALSE(seen("BgItemPrefail2"));
}

TEST_F(Offer, GivingUpToABossWaitsForTheBombs) {
    begin({});
    moveOnceIn(R"({"gameType": "boss", "bossHitPoints": 999, "bombsConfig": {"quantity": 1}})", BOARD_WITH_BOMB);
    ASSERT_EQ(openDialog(), Dialogs::PopupPrefailBoss);
    EXPECT_EQ(textOf("tfMovesEnded"), LangManager::get("bomb_end_title"));
    kit::tap("BtnCloseViolet");
    EXPECT_GT(Bomb::explodingBombs(), 0);
    EXPECT_TRUE(stepUntil([] { return game().isOver(); }, 6000));
    EXPECT_EQ(Bomb::explodingBombs(), 0);
    step(10'000);
    EXPECT_EQ(openDialog(), Dialogs::PopupLevelLossBoss);
    EXPECT_EQ(playSeries().seriesLoss, 1);
}

} // namespace
} // namespace game
