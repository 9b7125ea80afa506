#include "shell/windows/StartWindows.h"

#include "core/net/NetworkChecker.h"
#include "engine/base/Random.h"
#include "engine/base/RunState.h"
#include "engine/formats/Numbers.h"
#include "player/User.h"
#include "player/actions/ActionsBoosters.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "player/model/UserBoosters.h"
#include "player/saves/Accounts.h"
#include "server/Connection.h"
#include "shell/CrossPromo.h"
#include "shell/Display.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "state/SharedManager.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/LevelDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

namespace game {
namespace {

struct Greeted {
    std::string account;   ///< for which the windows were last considered
    bool isNewDay = false; ///< its bonus waits for a map
};

void offerDailyBonus(DialogTurn turn = {}) {
    if (SeedPacksList::isDailyBonus())
        DialogManager::showDialog(Dialogs::PopupDailyBonus({.bonus = SeedPacksList::dailyBonus()}), turn);
}

/// Behind the start dialog of a level a window would be dropped, or open over that level.
bool isOnMapToStay() {
    const ScreenState& screen = screenState();
    const TesselBaseDialog* open = DialogManager::currentDialog();
    return screen.isMap() && !screen.changingScreen && !screen.isStranded &&
           !(open && open->request().record<LevelStartData>());
}

void offerStarterPack() {
    if (player().mirel_level() >= StartWindows::STARTER_PACK_FROM_LEVEL &&
        !UserBoosters::getBooster(ShopListItems::STARTER_PACK_2_ID) &&
        !DialogManager::isPending(Dialogs::PopupStarterPack))
        DialogManager::showDialog(Dialogs::PopupStarterPack);
}

void offerFirstPurchase() {
    if (SeedPacksList::firstPurchaseItem() && !DialogManager::isPending(Dialogs::PopupSaleCoins))
        DialogManager::showDialog(Dialogs::PopupSaleCoins);
}

void inviteToMirelWorld() {
    const std::string visited = SharedManager::KEY_VISIT_MIRELWORLD + CurrentNetwork::network();
    if (SharedManager::getSetting(SharedManager::KEY_COOKIES, visited).toInt() != 1)
        DialogManager::showDialog(Dialogs::PopupMirelWorld);
}

/// The nearest portal may be 45 levels away.
void offerWayBack() {
    if (!DialogManager::isPending(Dialogs::PopupMirelWorld))
        DialogManager::showDialog(Dialogs::PopupMirelWorld);
}

} // namespace

bool StartWindows::offerBoosterSale(int except) {
    const std::vector<BoosterAction> actions = ActionsBoosters::actions();
    if (actions.empty() || DialogManager::isPending(Dialogs::PopupSaleShop))
        return false;
    const int booster = actions[toInt32(random() * actions.size())].id;
    if (booster == except || !ShopListItems::getBoosterById(booster))
        return false;
    DialogManager::showDialog(Dialogs::PopupSaleShop({.booster = booster}));
    return true;
}

void StartWindows::greetNewDay() {
    // An open bonus shows what the server is to give: asked again, it would give that of today.
    if (DialogManager::isPending(Dialogs::PopupDailyBonus) || !NetworkChecker::getNetworkAvailable())
        return;
    const auto onBegun = [] {
        runState<Greeted>().isNewDay = true;
        greetNewDay();
    };
    if (SeedPacksList::isDailyBonusOver())
        Connection::beginDay(onBegun);
    else if (isOnMapToStay() && std::exchange(runState<Greeted>().isNewDay, false))
        offerDailyBonus({.makeFirst = true}); // the start of a level may wait behind the open dialog
}

void StartWindows::open() {
    NetworkChecker::setAutoCheck(true);
    if (connectionState().isUserConnection)
        return; // whoever is there now may not stay; the end of the login or logout asks again
    if (screenState().isStranded) {
        // Behind the dialog of a win, which leaving the map would drop. The greetings wait for the map to which this
        // leads: the player is looking for the lost progress, not for gifts.
        Display::whenMapReady(offerWayBack);
        return;
    }
    const std::string account = Accounts::current();
    if (std::exchange(runState<Greeted>().account, account) != account) {
        offerDailyBonus();
        CrossPromo::instance().initCrossPromo();
        offerStarterPack();
        offerFirstPurchase();
        offerBoosterSale();
        inviteToMirelWorld();
    } else {
        greetNewDay();
    }
    CrossPromo::instance().showConfiguredBanner();
}

} // namespace game
