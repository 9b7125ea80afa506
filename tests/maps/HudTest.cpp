#include "MapTest.h"
#include "core/net/NetworkChecker.h"
#include "engine/formats/Json.h"
#include "engine/services/Services.h"
#include "kit/DialogTest.h"
#include "kit/FakeNetwork.h"
#include "maps/hud/MapMediator.h"
#include "maps/hud/ScreenMap.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "shell/Language.h"
#include "showroom/Inspection.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "ui/root/PopupConnection.h"

namespace game {
namespace {

using testing::UnorderedElementsAreArray;
using Names = std::vector<std::string>;

struct BlankDialog : TesselBaseDialog {
    void load() override { onConstructComplete(); }
};

/// As much of the first world's map as the HUD knows.
struct MainMap : Sprite, WorldMapFace {
    DisplayObject& scenery() override { return *this; }
    void goToPlayer() override { calls.push_back("player"); }
    void goToHome() override { calls.push_back("home"); }
    void timeoutLockMap() override { calls.push_back("lock"); }
    Names calls;
};

class Hud : public MapTest {
protected:
    static Names optionalButtons() {
        Names shown;
        for (const char* name : {"BtnWheel", "BtnMap", "BtnAction", "BtnStartetPack", "BtnHome", "BtnPoint",
                                 "BtnSocialUserAdd", "BtnExitMine"})
            if (seen(name))
                shown.push_back(name);
        return shown;
    }

    static void offerFirstPurchase() {
        SeedPacksList::initFirstPurchaseList(Value::object({{"id", 77}, {"item_id", 77}, {"count", 50}, {"price", 1}}));
    }

    static void replaceByBlank(DialogId id) {
        DialogManager::addRows({{id, [] { return make<BlankDialog>(); }}});
    }

    void setOnline(bool online) {
        NetworkChecker::setReachability([online] { return online; });
        NetworkChecker::checkNetwork();
        step(1000);
    }

    static MainMap& enterMainMap() {
        screenTable().mainMap = [](ScreenTable::Ready onReady) {
            const auto map = make<MainMap>();
            after(0, std::move(onReady), map);
            return map;
        };
        Display::switchScreen(MAIN_SCREEN);
        step(1000);
        return dynamic_cast<MainMap&>(*Display::mainMap());
    }
};

TEST_F(Hud, GainsItsButtonsAsThePlayerAdvances) {
    arriveAt(1002);
    offerFirstPurchase();
    const std::pair<int, Names> steps[] = {
        {1009, {"BtnAction"}},
        {1010, {"BtnAction", "BtnStartetPack"}},
        {1015, {"BtnAction", "BtnStartetPack", "BtnWheel"}},
        {1016, {"BtnAction", "BtnStartetPack", "BtnWheel", "BtnMap"}},
    };
    for (const auto& [level, buttons] : steps) {
        Showroom::changeUser({{"mirel_level", level}});
        rebuildMap();
        EXPECT_THAT(optionalButtons(), UnorderedElementsAreArray(buttons)) << level;
    }
    SeedPacksList::initFirstPurchaseList(nullptr);
    UserBoosters::addToBooster(ShopListItems::STARTER_PACK_2_ID, 1);
    UserBoosters::addToBooster(ShopListItems::STARTER_PACK_2_ID, -1);
    step(100);
    EXPECT_THAT(optionalButtons(), UnorderedElementsAreArray({"BtnWheel", "BtnMap"}));
}

TEST_F(Hud, EachButtonOpensItsDialogAndSomeLockTheOthersForTwoSeconds) {
    arriveAt(1020);
    offerFirstPurchase();
    const struct {
        const char* button;
        DialogId dialog;
        bool locks;
        bool waitsForTutorial;
    } cases[] = {
        {"BtnMail", Dialogs::PopupMail, true, true},
        {"BtnShop", Dialogs::PopupShop, true, true},
        {"BtnWheel", Dialogs::PopupWheel, true, false},
        {"BtnAction", Dialogs::PopupSaleCoins, true, false},
        {"PanelCoins/BtnAdd", Dialogs::PopupBuyCoins, true, true},
        {"BtnStartetPack", Dialogs::PopupStarterPack, false, true},
        {"BtnMap", Dialogs::PopupLocationPreview, false, false},
    };
    for (const auto& [button, dialog, locks, waitsForTutorial] : cases) {
        SCOPED_TRACE(button);
        replaceByBlank(dialog);
        tutorialState().isRunning = true;
        kit::tap(button);
        EXPECT_EQ(DialogManager::isDialogs(), !waitsForTutorial);
        tutorialState().isRunning = false;
        if (waitsForTutorial)
            kit::tap(button);
        EXPECT_EQ(openDialog(), dialog);
        dismissDialogs();
        for (const char* lockable : {"BtnShop", "BtnSettings", "BtnSocial", "BtnMail", "BtnWheel", "BtnAction"})
            EXPECT_TRUE(kit::reachable(&kit::node(lockable)) == !locks && !isMapTouchedAt(lockable)) << lockable;
        EXPECT_TRUE(kit::reachable(&kit::node("BtnMap")) && kit::reachable(&kit::node("BtnStartetPack")));
        step(2000);
    }
}

TEST_F(Hud, OfflineTheWheelGoesAndTheMailStaysShut) {
    arriveAt(1020);
    replaceByBlank(Dialogs::PopupMail);
    setOnline(false);
    EXPECT_FALSE(seen("BtnWheel"));
    EXPECT_TRUE(PopupConnection::instance()->onStage());
    step(5000);
    kit::tap("BtnMail");
    EXPECT_FALSE(DialogManager::isDialogs());
    setOnline(true);
    EXPECT_TRUE(seen("BtnWheel"));
    log->takeFaults();
}

TEST_F(Hud, IsThereAfterALevelAndItsSettingsCloseAtATouchOnTheMap) {
    arriveAt(1020);
    play(1013);
    EXPECT_FALSE(ScreenMap::instance());
    Display::leaveLevel();
    step(2000);
    dismissDialogs();
    kit::tap("BtnSettings");
    EXPECT_TRUE(seen("PanelSettings"));
    kit::tap({40, 1000});
    EXPECT_FALSE(seen("PanelSettings"));
}

TEST_F(Hud, TheSocialButtonWorksAgainAfterACancelledLoginAndFriendsJoinTheRow) {
    services().script(parseJson(R"({"social.supported": [{"ok": true}],
        "social.login": [{"fail": "Cancel"}, {"ok": {"token": "t"}}],
        "social.graph": [{"ok": {"object": {"id": "77"}}}]})"));
    arriveAt(1020);
    EXPECT_FALSE(seen("BtnMail/tfCount"));
    EXPECT_TRUE(seen("tfBonusCoins"));
    kit::FakeNetwork::install("77");
    for (const bool connects : {false, true}) {
        kit::tap("BtnSocial");
        step(5000);
        dismissDialogs();
        EXPECT_EQ(seen("BtnSocialUserAdd"), connects);
        EXPECT_EQ(seen("BtnMail/tfCount"), connects);
        EXPECT_EQ(textOf("BtnSocial/txt"), connects ? "LOG OUT" : "LOG IN");
        EXPECT_EQ(seen("tfBonusCoins"), !connects);
        EXPECT_TRUE(kit::reachable(&kit::node("BtnSocial")));
    }
    replaceByBlank(Dialogs::PopupInviteFriends);
    kit::tap("BtnSocialUserAdd");
    EXPECT_EQ(openDialog(), Dialogs::PopupInviteFriends);
    dismissDialogs();

    kit::tap("BtnSocial");
    step(5000);
    EXPECT_EQ(textOf("BtnSocial/txt"), "LOG IN");
    EXPECT_FALSE(seen("BtnSocialUserAdd"));
    log->takeFaults();
}

TEST_F(Hud, SpeaksTheLanguageThatItsSettingsChoose) {
    arriveAt(1020);
    offerFirstPurchase();
    Language::changeLanguage(LangManager::VALID_LANGS.back()); // the next is Russian
    kit::tap("BtnSettings");
    kit::tap("BtnLanguageArea");
    EXPECT_EQ(textOf("BtnSocial/txt"), "ВОЙТИ");
    EXPECT_EQ(textOf("BtnAction/txt"), LangManager::get("action"));
    EXPECT_EQ(textOf("PanelActionCoins/tfAction"), LangManager::get("mega_sale"));
}

TEST_F(Hud, OffersOneOfItsNavigationPairOnTheMainMapOnly) {
    arriveAt(1007, Value::object({{"level", 8}}));
    MapMediator::setNavigationState(MapMediator::STATE_TO_LEVEL);
    EXPECT_FALSE(seen("BtnPoint"));

    const MainMap& mainMap = enterMainMap();
    EXPECT_FALSE(seen("BtnPoint") || seen("BtnHome")) << "until the map reports";
    MapMediator::setNavigationState(MapMediator::STATE_TO_LEVEL);
    const Point place = kit::Spot("BtnPoint").point;
    for (const char* other : {"BtnHome", "BtnPoint"}) {
        kit::tap(place);
        step(100);
        kit::tap(place);
        EXPECT_TRUE(seen(other)) << "a double tap leads there and not back";
        step(300);
    }
    replaceByBlank(Dialogs::PopupShop);
    kit::tap("BtnShop");
    EXPECT_EQ(mainMap.calls, (Names{"player", "home", "lock"}));

    ScreenMap::instance()->setMineState(true);
    EXPECT_FALSE(seen("BtnPoint"));
}

} // namespace
} // namespace game
