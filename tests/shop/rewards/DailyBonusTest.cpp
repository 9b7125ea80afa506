#include "Customer.h"
#include "engine/display/Quad.h"
#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserBoosters.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "shell/Screens.h"
#include "shell/windows/StartWindowsManager.h"
#include "state/ServerSettings.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

using kit::Fault;
using kit::Service;
using testing::ElementsAre;

constexpr const char* ACCEPT = "accept_daily_bonus";
constexpr double DAY_MS = 24 * 3600 * 1000;

/// A HUD that is only its two targets.
struct Targets : Sprite, MapHudFace {
    void made() override {
        coins->setPosition(100, 40);
        shop->setPosition(900, 1800);
        add(coins);
        add(shop);
    }
    void showUI() override {}
    void setMineState(bool) override {}
    DisplayObject* coinsTarget() override { return coins; }
    DisplayObject* shopTarget() override { return shop; }

    Ref<Quad> coins = make<Quad>(20, 20, 0);
    Ref<Quad> shop = make<Quad>(20, 20, 0);
};

/// The first day's prize is ten coins, the second's a fireball.
class DailyBonusDialog : public Customer {
protected:
    DailyBonusDialog() {
        playAsNewCustomer(1013);
        closeDialogs();
        MobileNetworkingManager::connectToSocialWeb();
        step(5000);
        coinsBefore = player().coins();
    }

    void afterLaunch() override {
        services().script(parseJson(R"({"social.supported": [{"ok": true}], "social.login": [{"ok": {"token": "t"}}],
            "social.graph": [{"ok": {"object": {"id": "77"}}}]})"));
        facebook = kit::FakeNetwork::install("77");
        screenTable().mapHud = [] { return make<Targets>(); };
    }
    static double untilMidnightMs() { return DAY_MS - std::fmod(wallMs(), DAY_MS); }
    static bool isOpen() { return DialogManager::isVisible(Dialogs::PopupDailyBonus); }
    static Point endOfFlight() {
        Point end;
        EXPECT_TRUE(stepUntil([] { return kit::findNode("FlyingPrize") != nullptr; }, 1000));
        for (; kit::findNode("FlyingPrize"); stepFrames(1))
            end = kit::Spot("FlyingPrize").point;
        step(1000);
        return end;
    }

    Weak<kit::FakeNetwork> facebook;
    int coinsBefore = 0;
};

TEST_F(DailyBonusDialog, GivesEachDaysPrizeOnceForTakingOrClosing) {
    ASSERT_TRUE(isOpen());
    EXPECT_EQ(text("ButtonTake/txt"), "SHARE");
    doubleClick("ButtonTake");
    pressBack();
    EXPECT_NEAR(endOfFlight().x, 110, 2);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(player().coins(), coinsBefore + 10);
    EXPECT_THAT(facebook->posts, ElementsAre(WallPostImageType::GET_DAILY_BONUS.name()));
    EXPECT_THAT(servers.names(Service::GameServer), testing::Contains(ACCEPT).Times(1));

    killAndPlayAgain();
    EXPECT_FALSE(isOpen());

    killAndPlayAgain(DAY_MS);
    ASSERT_TRUE(isOpen());
    const int fireballs = UserBoosters::getCountById(17);
    for (int day = 1; day <= 3; ++day) {
        EXPECT_EQ(nodeAt(concat("DailyItem_", day, "/IconCheck")).visible(), day <= 2);
        EXPECT_EQ(nodeAt(concat("DailyItem_", day, "/CurentFrame")).visible(), day == 2);
    }
    click("BtnCloseViolet");
    EXPECT_NEAR(endOfFlight().x, 910, 2);
    EXPECT_EQ(UserBoosters::getCountById(17), fireballs + 1);
    EXPECT_EQ(player().coins(), coinsBefore + 10);
    EXPECT_THAT(facebook->posts, testing::IsEmpty());
}

TEST_F(DailyBonusDialog, GivesWhatItShowsAlsoPastMidnight) {
    click("ButtonTake");
    step(3000);
    killAndPlayAgain(untilMidnightMs() + DAY_MS - 60'000);
    ASSERT_TRUE(nodeAt("DailyItem_2/CurentFrame").visible());
    const int fireballs = UserBoosters::getCountById(17);
    setWallClock(wallMs() + 120'000);
    click("ButtonTake");
    step(3000);
    EXPECT_EQ(UserBoosters::getCountById(17), fireballs + 1);
    EXPECT_EQ(player().coins(), coinsBefore + 10);

    killAndPlayAgain(DAY_MS);
    EXPECT_TRUE(nodeAt("DailyItem_3/CurentFrame").visible()) << "the series goes on";
}

TEST_F(DailyBonusDialog, GreetsANewDayAtTheFirstReturnToAGameLeftOpen) {
    const auto leaveFor = [](int days) {
        app().setBackground(true);
        setWallClock(wallMs() + days * DAY_MS);
        app().setBackground(false);
        step(3000);
    };
    const auto take = [](int day) {
        EXPECT_TRUE(nodeAt(concat("DailyItem_", day, "/CurentFrame")).visible());
        click("ButtonTake");
        step(3000);
        EXPECT_FALSE(isOpen());
    };
    serverSettings().MOBILE_BACKEND = "http://127.0.0.1:8080/mobile"; // which has the device's clock
    take(1);
    closeDialogs();
    leaveFor(1);
    ASSERT_TRUE(isOpen());
    take(2);

    screenState().screen = GAME_SCREEN;
    leaveFor(1);
    EXPECT_FALSE(isOpen()) << "not over a level";
    closeDialogs();
    for (const bool isNew : {true, false}) {
        Display::switchScreen(MIRELWORLD_SCREEN);
        step(3000);
        ASSERT_EQ(isOpen(), isNew);
        if (isNew)
            take(3);
    }
    leaveFor(-400);
    ASSERT_TRUE(isOpen()) << "the clock was ahead until now";
    take(1);

    setWallClock(wallMs() + DAY_MS);
    input().hover(10, 10);
    step(3000);
    ASSERT_TRUE(isOpen()) << "the window was in view all night";
    take(2);

    setWallClock(wallMs() + DAY_MS);
    leaveFor(0);
    EXPECT_TRUE(isOpen()) << "it was in view all night, and is only now minimised for a moment";
}

TEST_F(DailyBonusDialog, IsNotAskedForWithoutEndWhereAServerGivesNone) {
    click("ButtonTake");
    step(3000);
    servers.backend().gameServer.on("auth", [](backend::Command& login) { login.reply.remove("daily_bonus"); });
    servers.forgetCalls();
    app().setBackground(true);
    setWallClock(wallMs() + DAY_MS);
    app().setBackground(false);
    step(60'000);
    EXPECT_THAT(servers.names(Service::GameServer), testing::Contains("auth").Times(1));
}

TEST_F(DailyBonusDialog, GivesItsPrizeAndGoesWhenALevelBeginsWhileItLoads) {
    DialogManager::clearQueue();
    DialogManager::hideDialog(DialogManager::currentDialog(), true);
    servers.setLatency(100); // the answer finds it sliding in
    DialogManager::showDialog(Dialogs::PopupDailyBonus({SeedPacksList::dailyBonus()}));
    Display::startLevel(1007);
    step(5000);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(player().coins(), coinsBefore + 10);
}

TEST_F(DailyBonusDialog, StaysAfterAFailedTakeAndGoesAfterAFailedClose) {
    click("ButtonTake");
    step(3000);
    killAndPlayAgain(DAY_MS);
    servers.fail(Service::GameServer, Fault::ServerError, {.name = ACCEPT});
    click("CheckBox");
    EXPECT_EQ(text("ButtonTake/txt"), "TAKE");
    click("ButtonTake");
    step(20'000);
    EXPECT_THAT(facebook->posts, testing::IsEmpty());
    click("BtnCloseViolet");
    step(20'000);
    EXPECT_FALSE(isOpen());

    killAndPlayAgain();
    EXPECT_TRUE(isOpen());
    EXPECT_FALSE(UserBoosters::hasBooster(17)) << "the second day's is still on offer";
}

TEST_F(DailyBonusDialog, ArrivesAtTheSecondTakeWhenTheFirstAnswerWasLost) {
    servers.fail(Service::GameServer, Fault::LostAnswer, {.name = ACCEPT});
    click("ButtonTake");
    step(60'000);
    servers.mendAll();
    click("ButtonTake");
    step(3000);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(player().coins(), coinsBefore + 10);
    killAndPlayAgain();
    EXPECT_EQ(player().coins(), coinsBefore + 10);
}

TEST_F(DailyBonusDialog, ArrivesAlsoDaysAfterItsAnswerWasLost) {
    servers.fail(Service::GameServer, Fault::LostAnswer, {.name = ACCEPT});
    click("ButtonTake");
    step(500);
    servers.mendAll();
    killAndPlayAgain(3 * DAY_MS);
    EXPECT_EQ(player().coins(), coinsBefore + 10);
    ASSERT_TRUE(isOpen());
    click("ButtonTake");
    step(3000);
    EXPECT_EQ(player().coins(), coinsBefore + 20);
}

TEST_F(DailyBonusDialog, OneWhoseAnswerWasLostBeforeMidnightIsOwedBesideTheNewDays) {
    struct Case {
        double laterMs;
        bool startsAgain;
        int coins, fireballs; ///< in all: the lost day's are ten coins
    };
    for (const auto& [laterMs, startsAgain, coins, fireballs] :
         {Case{120'000, true, 10, 0}, {120'000, false, 10, 1}, {5 * DAY_MS, false, 20, 0}}) {
        SCOPED_TRACE(concat(laterMs, startsAgain));
        killAndPlayAgain(untilMidnightMs() + 9 * DAY_MS - 120'000);
        const int coinsThen = player().coins(), fireballsThen = UserBoosters::getCountById(17);
        servers.fail(Service::GameServer, Fault::LostAnswer, {.name = ACCEPT});
        click("ButtonTake");
        step(60'000);
        servers.mendAll();
        if (startsAgain) {
            killAndPlayAgain(laterMs);
        } else {
            setWallClock(wallMs() + laterMs);
            click("ButtonTake");
            step(3000);
        }
        EXPECT_EQ(player().coins() - coinsThen, coins);
        EXPECT_EQ(UserBoosters::getCountById(17) - fireballsThen, fireballs);
    }
}

TEST_F(DailyBonusDialog, IsNotGivenTwiceWhenTheDevicesClockIsCorrected) {
    servers.settings().now = [seconds = static_cast<std::int64_t>(wallMs() / 1000)] { return seconds; };
    servers.fail(Service::SaveBackend, Fault::Down);
    killAndPlayAgain(-3 * DAY_MS);
    ASSERT_TRUE(isOpen());
    servers.fail(Service::GameServer, Fault::ServerError, {.name = ACCEPT});
    click("BtnCloseViolet");
    step(20'000);

    servers.mendAll();
    killAndPlayAgain(3 * DAY_MS);
    EXPECT_EQ(player().coins(), coinsBefore);
    ASSERT_TRUE(isOpen());
    click("ButtonTake");
    step(3000);
    EXPECT_EQ(player().coins(), coinsBefore + 10);
}

TEST_F(DailyBonusDialog, ArrivesAtTheNextStartWhenTheProcessIsKilledBeforeTheAnswer) {
    servers.fail(Service::GameServer, Fault::LostAnswer, {.name = ACCEPT});
    click("ButtonTake");
    step(500);
    for (int kills = 0; kills < 2; ++kills) {
        killAndPlayAgain();
        EXPECT_FALSE(isOpen());
        EXPECT_EQ(player().coins(), coinsBefore + 10);
    }
}

TEST_F(DailyBonusDialog, WaitsForAPlayerWhoHasLostTheLogin) {
    MobileNetworkingManager::goOffline({});
    step(5000);
    EXPECT_FALSE(canTouch("ButtonTake"));
    click("BtnLogin");
    step(8000);
    click("ButtonTake");
    step(3000);
    EXPECT_FALSE(isOpen());
    EXPECT_EQ(player().coins(), coinsBefore + 10);
}

using Gifts = kit::DialogTest;

TEST_F(Gifts, AreChosenOneAtATimeAndGrantNothing) {
    StartWindowsManager::instance().onStart.giftPayed =
        parseJson(R"({"1": {"booster_id": 17, "count": 3}, "2": {"booster_id": 18, "count": 2}})");
    show(Dialogs::PopupGiftPayed);
    const auto isTicked = [](const char* box) { return nodeAt(box).asSprite()->at(1)->visible(); };
    click("CheckBox_2");
    EXPECT_TRUE(!isTicked("CheckBox_1") && isTicked("CheckBox_2"));
    click("BtnGrabPrize");
    click("CheckBox_2");
    EXPECT_FALSE(canTouch("BtnGrabPrize"));
    pressBack();
    settle();

    show(Dialogs::PopupBonusPrize({parseJson(R"([{"type": "coins", "count": 100}])")}));
    click("ButtonGrabBig");
    pressBack();
    settle();
    EXPECT_FALSE(openDialog());
    EXPECT_THAT(takeUncaught(), ElementsAre("not use PopupGiftPayed", "not use PopupBonusPrize"));
    EXPECT_EQ(player().coins() + UserBoosters::getCountById(18), Showroom::COINS);
}

} // namespace
} // namespace game
