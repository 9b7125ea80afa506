#include "assets/TesselAssets.h"
#include "core/sound/SoundManager.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/formats/Json.h"
#include "engine/formats/Unicode.h"
#include "engine/input/Input.h"
#include "engine/time/Run.h"
#include "kit/DialogTest.h"
#include "kit/Gestures.h"
#include "kit/Packs.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "server/Connection.h"
#include "shell/Language.h"
#include "showroom/Market.h"
#include "showroom/Mines.h"
#include "state/ServerClock.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/NoticeDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/Root3d.h"
#include "ui/view/GUIPart.h"
#include "widgets/panels/CoinsPanel.h"
#include "widgets/panels/HealthPanel.h"
#include "widgets/panels/SettingsPanel.h"

namespace game {
namespace {

/// On the layout of the maps' HUD.
struct Panels : kit::DialogTest {
    Panels() {
        kit::loadPacks({"ScreenGameScreenMap"});
        Root3d::instance().addAt(
            make<GUIPart>("ScreenGameScreenMap", "ScreenMapV", &TesselAssets::instance().getAssets()), 0);
        replaceByBlank(Dialogs::PopupBuyCoins);
        replaceByBlank(Dialogs::PopupBuyLifes);
    }
};

TEST_F(Panels, CoinsShowTheLastOfABurstTwoSecondsAfterItsFirst) {
    make<CoinsPanel>(&nodeAt("PanelCoins"), &nodeAt("PanelActionCoins"));
    EXPECT_FALSE(isSeen("PanelActionCoins"));
    for (const int coins : {120, 250}) {
        Showroom::changeUser({{"coins", coins}});
        step(950);
        EXPECT_EQ(text("PanelCoins.tfCount"), "100");
    }
    step(200);
    EXPECT_EQ(text("PanelCoins.tfCount"), "250");

    for (const bool taught : {true, false}) {
        tutorialState().isRunning = taught;
        click("PanelCoins.BtnAdd");
        EXPECT_EQ(openDialog() == Dialogs::PopupBuyCoins, !taught);
    }
    EXPECT_EQ(openData<BuyCoinsData>().statType, "popup_buy_coins_map");
}

TEST_F(Panels, TheSaleOfCoinsIsOverWithItsTimedPack) {
    make<CoinsPanel>(&nodeAt("PanelCoins"), &nodeAt("PanelActionCoins"));
    SeedPacksList::initList(parseJson(R"([{"id": 1, "mode": "paid_new", "action": 1, "time_left": 5}])"));
    Showroom::startSales("[]", R"([{"id": 1, "bonus": 20, "timeleft": 600}])");
    EXPECT_TRUE(isSeen("PanelActionCoins"));
    step(5000);
    EXPECT_FALSE(isSeen("PanelActionCoins"));
}

TEST_F(Panels, LivesCountDownAreCreditedAndGiveWayToTheAmulet) {
    Showroom::changeUser({{"life", 4}, {"life_time", ServerClock::getUnixTime() - 1790}});
    make<HealthPanel>(&nodeAt("PanelHeart"));
    EXPECT_EQ(text("PanelHeart.tfTime"), "0:10");
    click("PanelHeart.BtnAdd");
    EXPECT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    settle();
    pressBack();
    step(12'000);
    EXPECT_EQ(text("PanelHeart.tfCount"), "5");
    EXPECT_FALSE(isSeen("PanelHeart.tfTime") || isSeen("PanelHeart.BtnAdd"));

    UserBoosters::addToBooster(ShopListItems::AMULET_OF_LIFE, 1, 3600);
    stepFrames(2);
    EXPECT_EQ(text("PanelHeart.tfTime"), "1:00:00");
    EXPECT_TRUE(isSeen("InfiniteSymbol") && !isSeen("PanelHeart.tfCount"));
    step(2100);
    EXPECT_EQ(text("PanelHeart.tfTime"), "59:58");
    UserBoosters::addToBooster(ShopListItems::AMULET_OF_LIFE, 1, 2);
    step(4000);
    EXPECT_TRUE(!isSeen("InfiniteSymbol") && isSeen("PanelHeart.tfCount"));
}

TEST_F(Panels, ALifeIsThereWithinTwoSecondsAfterTheLastOfItsCountdown) {
    for (const int fraction : {0, 300, 600, 900}) {
        SCOPED_TRACE(fraction);
        setWallClock(std::floor(wallMs() / 1000) * 1000 + fraction);
        Showroom::changeUser({{"life", 0}, {"life_time", ServerClock::getUnixTime() - 1795}});
        const auto panel = make<HealthPanel>(&nodeAt("PanelHeart"));
        ASSERT_TRUE(stepUntil([&] { return text("PanelHeart.tfTime") == "0:01"; }, 6000));
        step(2000);
        EXPECT_EQ(text("PanelHeart.tfCount"), "1");
        EXPECT_THAT(text("PanelHeart.tfTime"), testing::StartsWith("29:5"));
        panel->dispose();
    }
}

TEST_F(Panels, LivesThatCameBackWhileTheMachineSleptAreShownAtOnce) {
    Showroom::changeUser({{"life", 1}, {"life_time", ServerClock::getUnixTime()}});
    setWallClock(wallMs() + 1800'000); // before there is a panel
    make<HealthPanel>(&nodeAt("PanelHeart"));
    step(1500);
    EXPECT_EQ(text("PanelHeart.tfCount"), "2");
    setWallClock(wallMs() + 1900'000);
    step(1000);
    EXPECT_EQ(text("PanelHeart.tfCount"), "3");
    EXPECT_THAT(text("PanelHeart.tfTime"), testing::StartsWith("28:1"));
}

TEST_F(Panels, LivesThatAreLockedShowNothingNewAndTheLessonSellsNone) {
    Showroom::changeUser({{"life", 2}, {"life_time", ServerClock::getUnixTime()}});
    const auto panel = make<HealthPanel>(&nodeAt("PanelHeart"));
    panel->setLocked(true);
    Showroom::changeUser({{"life", 3}});
    step(1500);
    EXPECT_EQ(text("PanelHeart.tfCount"), "2");
    panel->setLocked(false);
    EXPECT_EQ(text("PanelHeart.tfCount"), "3");

    for (const bool taught : {true, false}) {
        tutorialState().isRunning = taught;
        click("PanelHeart.BtnAdd");
        EXPECT_EQ(openDialog() == Dialogs::PopupBuyLifes, !taught);
    }
}

TEST_F(Panels, SettingsSendAReportAndAskSomePlayersForTheKindsOfNotifications) {
    replaceByBlank(Dialogs::PopupNotificationOptions);
    const auto panel = make<SettingsPanel>(&nodeAt("PanelSettings"));
    kit::tap("BtnMessage");
    EXPECT_FALSE(panel->isShowing());
    step(5000);

    panel->show();
    player().updateFromObject(Value::object({{"ab_test_mob", LocalPushManager::MARKER_A}}));
    kit::tap("BtnNotify");
    EXPECT_EQ(openDialog(), Dialogs::PopupNotificationOptions);
    EXPECT_TRUE(LocalPushManager::pushEnabled());
}

TEST_F(Panels, ABuildingWithAnotherLifeStartsTheCountdown) {
    Showroom::openMines();
    make<HealthPanel>(&nodeAt("PanelHeart"));
    const Value house = Value::object({{"id", Showroom::HOUSE}, {"count", 1}});
    Connection::processResponseObject(Value::object({{"resources", Value::list({house})}}), true);
    step(1000);
    EXPECT_TRUE(isSeen("PanelHeart.tfTime") && isSeen("PanelHeart.BtnAdd"));
}

TEST_F(Panels, SettingsSwitchAndCycleAndCloseAtATouchBesideThem) {
    const auto panel = make<SettingsPanel>(&nodeAt("PanelSettings"));
    panel->button = &nodeAt("BtnSettings");
    for (const auto& [button, isOn] : {std::pair{"BtnSound", &SoundManager::isSoundEnabled},
                                       {"BtnMusic", &SoundManager::isMusicEnabled},
                                       {"BtnNotify", &LocalPushManager::pushEnabled}}) {
        for (const bool on : {false, true}) {
            kit::tap(button);
            input().hover(0, 0);
            stepFrames(2);
            EXPECT_EQ(isOn(), on) << button;
            EXPECT_EQ(isSeen(concat(button, ".up")), !on) << button;
        }
    }
    Language::changeLanguage(LangManager::VALID_LANGS.back());
    for (const std::string_view language : LangManager::VALID_LANGS) {
        kit::tap("BtnLanguage");
        EXPECT_EQ(lower(text("BtnLanguage.txt")), language);
    }

    kit::tap("BtnSettings");
    EXPECT_TRUE(panel->isShowing());
    kit::tap({300, 900});
    EXPECT_FALSE(isSeen("PanelSettings"));
}

} // namespace
} // namespace game
