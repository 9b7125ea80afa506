// Every road to a purchase, by taps in the whole program, with the practice store and the practice video.
#include "app/practice/PracticeStore.h"
#include "app/practice/PracticeVideo.h"
#include "engine/formats/Json.h"
#include "engine/input/Input.h"
#include "engine/io/Files.h"
#include "engine/services/Services.h"
#include "kit/Gestures.h"
#include "kit/ScreenTest.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "player/model/UserBoosters.h"
#include "shell/Display.h"
#include "shell/MobileNetworkingManager.h"
#include "showroom/Inspection.h"
#include "showroom/Showroom.h"
#include "social/OxaSocApi.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/BackLoading.h"
#include "ui/root/PopupConnection.h"

#include <filesystem>

namespace game {
namespace {

namespace fs = std::filesystem;
using kit::Fault;
using kit::Service;
using kit::tap;

constexpr const char* SMALL_PACK = "ItemCoinsPack1/Btn";
constexpr int SMALL_PACK_COINS = 25;
constexpr const char* YES = "MessageCard/BtnYes";
constexpr const char* NO = "MessageCard/BtnNo";

class Practice : public kit::ScreenTest {
protected:
    Practice() { startAsNewcomer(); }

    void startAsNewcomer() { launch(Value::object({{"mirel_level", 1020}, {"coins", 0}, {"isSplashShowed", true}})); }
    void launch(const Value& user = {}) {
        kit::launchGame(servers, {.user = user, .options = {.practice = true}});
        kit::useBlankMap();
        ASSERT_TRUE(kit::stepToFirstScreen());
        step(3000);
        closeDialogs();
    }
    static void closeDialogs() {
        while (DialogManager::isDialogs()) {
            DialogManager::clearQueue();
            DialogManager::hideDialog(DialogManager::currentDialog(), true);
        }
        Showroom::settle();
    }
    /// Nothing that the run writes from now on counts.
    void killAndLaunch() {
        const fs::path storage = folder() + "/storage", kept = folder() + "/at-the-kill";
        fs::create_directory(kept);
        for (const char* part : {".stores", "practice"})
            if (fs::exists(storage / part))
                fs::copy(storage / part, kept / part, fs::copy_options::recursive);
        restart();
        for (const char* part : {".stores", "practice"}) {
            fs::remove_all(storage / part);
            if (fs::exists(kept / part))
                fs::rename(kept / part, storage / part);
        }
        launch();
    }

    static void openCoinShop() { ASSERT_TRUE(Showroom::show(Dialogs::PopupBuyCoins({}))); }
    static void tapAndWait(const char* path, double ms = 3000) {
        ASSERT_TRUE(kit::reachable(&kit::node(path))) << path;
        tap(path);
        step(ms);
    }
    static void buyPack(const char* pack = SMALL_PACK) {
        tapAndWait(pack, 1000);
        tapAndWait(YES, 5000);
    }
    /// With the last life, and on from its loss dialog.
    void loseAndAskForLives(const char* rules = R"({"moveLimit": 1})", const char* replay = "BtnReplay") {
        Showroom::changeUser({{"life", 1}});
        play("r g r y b\nb r y w g\nw y b g w\ng w y b v\nv v w v y", rules);
        swap({1, 1}, {1, 0});
        tapAndWait("BtnCloseViolet");
        tapAndWait(replay);
        ASSERT_EQ(openDialog(), Dialogs::PopupBuyLifes);
    }
    static DialogId openDialog() { return DialogManager::currentDialogClass(); }
    static bool isShopUsable() { return kit::reachable(&kit::node(SMALL_PACK)) && !BackLoading::checkBackLoading(); }
    static std::string unconsumed() { return files().readText(PracticeStore::FILE).value_or("{}"); }
};

TEST_F(Practice, TheStoreKnowsEveryProductOfTheCatalogs) {
    SeedPacksList::initFirstPurchaseList(parseJson(R"({"item_id": 7, "count": 500, "price": 1.99})"));
    std::vector<std::string> ids = {"wheel", "starterpack", "coins_sale_pack_7", "coins_pack_nothing"};
    for (const CoinPack* pack : SeedPacksList::getList())
        ids.push_back("coins_pack_" + pack->id);
    std::vector<Product> known;
    PracticeStore().details(ids).then([&](const std::vector<Product>& products) { known = products; });
    step(100);
    ASSERT_EQ(known.size(), ids.size() - 1);
    EXPECT_EQ(known[1].price, "1.99");
}

TEST_F(Practice, DoubleTapsBuyOnePack) {
    openCoinShop();
    tap(SMALL_PACK);
    tap(SMALL_PACK);
    step(100);
    EXPECT_FALSE(kit::reachable(&kit::node(YES)));
    step(1000);
    EXPECT_EQ(textOf("MessageCard/tfHeadline"), "25 coins\n0.99 USD");
    const kit::Spot yes = YES;
    tap(yes);
    tap(yes);
    step(5000);
    EXPECT_EQ(player().coins(), SMALL_PACK_COINS);
    EXPECT_THAT(servers.names(Service::Purchases), testing::ElementsAre("purchase", "check_buy"));
    EXPECT_EQ(unconsumed(), "{}");
    EXPECT_TRUE(isShopUsable());
    EXPECT_FALSE(seen("btnFreeVideoCoins"));
}

TEST_F(Practice, NoAndTheBackKeyCancelQuietlyAndLeaveTheShopOpen) {
    openCoinShop();
    for (const auto decline : {+[] { tap(NO); }, +[] { input().key(Key::Back); }}) {
        tapAndWait(SMALL_PACK, 1000);
        decline();
        step(1000);
        EXPECT_TRUE(isShopUsable());
        EXPECT_FALSE(PopupConnection::isShow());
    }
    EXPECT_EQ(player().coins(), 0);
    input().key(Key::Back);
    step(2000);
    EXPECT_EQ(openDialog(), DialogId());
}

TEST_F(Practice, TheQuestionOutlastsTheTimeOutAndALateYesCounts) {
    Showroom::changeUser({{"life", 0}});
    Showroom::show(Dialogs::PopupBuyLifes);
    tapAndWait("Btn1Green_1");
    tapAndWait(SMALL_PACK, 60'000);
    tapAndWait(NO);
    EXPECT_TRUE(isShopUsable());
    tapAndWait(SMALL_PACK, 60'000);
    tapAndWait(YES, 6000);
    EXPECT_TRUE(player().isFullLife());
    EXPECT_EQ(player().coins(), SMALL_PACK_COINS - 19);
    EXPECT_EQ(openDialog(), DialogId());
}

TEST_F(Practice, WithoutTheInternetNothingIsSoldAndWhatWasSoldArrivesLater) {
    openCoinShop();
    servers.failAll(Fault::Down);
    tapAndWait(SMALL_PACK, 1000);
    EXPECT_TRUE(PopupConnection::isShow() && !kit::findNode("MessageCard"));
    servers.mendAll();
    step(15'000);

    servers.fail(Service::Purchases, Fault::Down);
    buyPack();
    EXPECT_EQ(player().coins(), 0);
    EXPECT_TRUE(isShopUsable());
    servers.mendAll();
    tapAndWait(SMALL_PACK);
    EXPECT_EQ(kit::findNode("MessageCard"), nullptr) << "it is paid for already";
    EXPECT_EQ(player().coins(), SMALL_PACK_COINS);
}

TEST_F(Practice, AKillAtAnyStepLeavesWhatWasPaidForExactlyOnce) {
    servers.setLatency(20);
    openCoinShop();
    tapAndWait(SMALL_PACK, 1000);
    killAndLaunch();
    EXPECT_EQ(player().coins(), 0);

    for (int bought = 1, killAtMs = 0; killAtMs <= 70; ++bought, killAtMs += 7) {
        SCOPED_TRACE(killAtMs);
        openCoinShop();
        tapAndWait(SMALL_PACK, 1000);
        input().key(Key::Enter);
        ASSERT_TRUE(stepUntil([] { return unconsumed() != "{}"; }, 100));
        step(killAtMs);
        killAndLaunch();
        EXPECT_EQ(player().coins(), bought * SMALL_PACK_COINS);
        EXPECT_EQ(unconsumed(), "{}");
    }
}

TEST_F(Practice, AWipedStorageBuysAnewFromTheSameServer) {
    openCoinShop();
    buyPack();
    restart();
    fs::remove_all(folder() + "/storage/.stores");
    fs::remove_all(folder() + "/storage/practice");
    startAsNewcomer();
    openCoinShop();
    buyPack();
    EXPECT_EQ(player().coins(), SMALL_PACK_COINS);
}

TEST_F(Practice, APurchaseOutlastsTheGamesStoresAndArrivesWhenItsBuyerLogsIn) {
    const auto logIn = [] {
        MobileNetworkingManager::connectToSocialWeb();
        step(2000);
        tapAndWait(YES, 20'000);
        closeDialogs();
        return player().coins();
    };
    const int before = logIn();
    openCoinShop();
    servers.fail(Service::Purchases, Fault::Down);
    buyPack();
    restart();
    fs::remove_all(folder() + "/storage/.stores");
    servers.mendAll();
    startAsNewcomer();
    step(20'000);
    EXPECT_EQ(player().coins(), 0);
    EXPECT_EQ(logIn(), before + SMALL_PACK_COINS);
    EXPECT_EQ(unconsumed(), "{}");
}

TEST_F(Practice, AVideoPaysOnlyWhenWatchedToItsEnd) {
    openCoinShop();
    tapAndWait("btnFreeVideoCoins", PracticeVideo::SECONDS * 1000 - 500);
    tapAndWait("PracticeFilm/BtnCloseViolet", 10'000);
    EXPECT_EQ(player().coins(), 0);

    tapAndWait("btnFreeVideoCoins", PracticeVideo::SECONDS * 1000 + 1000);
    EXPECT_EQ(textOf("MessageCard/tfHeadline"), "+3 coins");
    killAndLaunch();
    EXPECT_EQ(player().coins(), 3) << "the coins did not wait for the notice";
}

TEST_F(Practice, ABoosterIsBoughtFromInsideALevel) {
    play(1019);
    tapAndWait("ItemBooster1");
    tapAndWait("PopupBuyHardCurrencyV/BtnCloseViolet");
    EXPECT_EQ(openDialog(), DialogId());

    tapAndWait("ItemBooster1");
    buyPack("ItemCoinsPack2/Btn");
    EXPECT_EQ(openDialog(), DialogId());
    EXPECT_EQ(UserBoosters::getCountById(17), 1);
    EXPECT_EQ(player().coins(), 135 - 29);
    EXPECT_FALSE(BackLoading::checkBackLoading());
}

TEST_F(Practice, AVideoGivesTheLifeThatALevelIsStartedWith) {
    Showroom::changeUser({{"life", 0}});
    Showroom::show(Dialogs::PopupLevelStart({.id = 1019}));
    tapAndWait("BtnPlay");
    tapAndWait("btnFreeVideoLifes", 9000);
    EXPECT_EQ(player().life(), 1);
    tapAndWait("BtnPlay", 6000);
    EXPECT_TRUE(inLevel());
}

TEST_F(Practice, ALostLevelIsReplayedByWayOfLivesCoinsAndTheStore) {
    loseAndAskForLives();
    tapAndWait("Btn1Green_1");
    buyPack();
    EXPECT_EQ(player().coins(), SMALL_PACK_COINS - 19);
    EXPECT_EQ(player().life(), 4);
    ASSERT_TRUE(inLevel() && !openDialog());
    swap({1, 1}, {1, 0});
    EXPECT_EQ(openDialog(), Dialogs::PopupPrefailMobile) << "the board took the move";
}

TEST_F(Practice, NobodyIsLeftOnALostLevelByClosingTheLivesDialogOrLoggingInFromIt) {
    loseAndAskForLives();
    tapAndWait("BtnCloseViolet");
    EXPECT_TRUE(screenState().isMirelWorld());

    const auto logInFromThere = [] {
        tapAndWait("PopupBuyLifesV/BtnEnterBlue");
        tapAndWait(YES, 20'000);
        EXPECT_FALSE(OxaSocApi::isNO());
        EXPECT_TRUE(screenState().isMap());
    };
    loseAndAskForLives();
    logInFromThere();
    MobileNetworkingManager::connectToSocialWeb(); // which logs out
    step(20'000);
    loseAndAskForLives(R"({"gameType": "boss", "bossHitPoints": 999, "moveLimit": 1})", "BtnStartEmptyBoss");
    logInFromThere();
}

TEST_F(Practice, ALostLevelIsNotReplayedByAPlayerWhoHasNotReachedIt) {
    constexpr std::pair<const char*, const char*> CASES[] = {
        {R"({"moveLimit": 1})", "BtnReplay"},
        {R"({"gameType": "boss", "bossHitPoints": 999, "moveLimit": 1})", "BtnStartVioletBoss"}};
    MobileNetworkingManager::connectToSocialWeb();
    step(2000);
    tapAndWait(YES, 20'000);
    for (const auto& [rules, replay] : CASES) {
        MobileNetworkingManager::goOffline({});
        step(20'000);
        Showroom::changeUser({{"mirel_level", 1040}});
        closeDialogs();
        play("r g r y b\nb r y w g\nw y b g w\ng w y b v\nv v w v y", rules, 1040);
        swap({1, 1}, {1, 0});
        MobileNetworkingManager::connectToSocialWeb(); // from the offer to go on
        step(20'000);
        ASSERT_EQ(player().mirel_level(), 1020);
        tapAndWait("BtnCloseViolet");

        const int lives = player().life(), coins = player().coins();
        tapAndWait(replay);
        EXPECT_TRUE(screenState().isMap()) << replay;
        EXPECT_EQ(player().life(), lives);
        EXPECT_EQ(player().coins(), coins);
    }
}

TEST_F(Practice, ALevelThatOpensDuringALoginClosesWhenThatPlayerHasNotReachedIt) {
    MobileNetworkingManager::connectToSocialWeb();
    step(2000);
    tapAndWait(YES, 20'000);
    MobileNetworkingManager::goOffline({});
    step(20'000);
    Showroom::changeUser({{"life", 0}, {"mirel_level", 1040}});
    closeDialogs();
    Showroom::show(Dialogs::PopupLevelStart({.id = 1035}));
    tapAndWait("BtnPlay");
    tapAndWait("PopupBuyLifesV/BtnEnterBlue", 0);
    input().key(Key::Back);
    ASSERT_TRUE(stepUntil([] { return !OxaSocApi::isNO(); }, 5000));
    servers.setLatency(1000);
    EXPECT_TRUE(stepUntil([] { return openDialog() == Dialogs::PopupLevelStart; }, 1000));
    EXPECT_TRUE(stepUntil([] { return !MobileNetworkingManager::isSwitching(); }, 20'000));
    step(3000);
    EXPECT_EQ(player().mirel_level(), 1020);
    EXPECT_FALSE(DialogManager::isPending(Dialogs::PopupLevelStart));

    closeDialogs();
    const int lives = player().life();
    Showroom::show(Dialogs::PopupLevelStart({.id = 1035})); // from the lives dialog, after the login
    tapAndWait("BtnPlay", 6000);
    EXPECT_FALSE(inLevel());
    EXPECT_EQ(player().life(), lives);
}

} // namespace
} // namespace game
