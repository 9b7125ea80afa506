#include "maps/hud/HudActions.h"

#include "analytics/KeltoStat.h"
#include "analytics/KeltoStatWrapper.h"
#include "analytics/Stat.h"
#include "core/GameConstants.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "maps/hud/MapMediator.h"
#include "maps/hud/ScreenMap.h"
#include "player/User.h"
#include "player/catalog/SeedPacksList.h"
#include "server/ConnectionState.h"
#include "shell/Display.h"
#include "state/Dispatchers.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"
#include "widgets/panels/MapLock.h"
#include "widgets/shop/FirstPayPromo.h"

namespace game::HudActions {
namespace {

bool isRefused(std::string_view warning = "Lock by map tutorial") {
    if (!MapLock::byTutorial())
        return false;
    Log::w(warning);
    return true;
}

void click() {
    SoundManager::playSound(MSound::CLICK);
}

void track(const char* type, const char* action) {
    KeltoStatWrapper::trackCustom(type, action, KeltoStatWrapper::NONE, KeltoStatWrapper::NONE, player().network_id);
}

} // namespace

void openMail() {
    if (isRefused("[ScreenMap]::onMailButtonClicked - Lock by map tutorial") ||
        !NetworkChecker::getNetworkAvailable(true))
        return;
    MapLock::forAMoment();
    click();
    DialogManager::showDialog(Dialogs::PopupMail);
}

void openShop() {
    if (isRefused() || (Display::mainMap() && Display::mainMap()->isMapFreeze()))
        return;
    Log::add("[ScreenMap]", "::onShopClickHandler");
    MapLock::forAMoment();
    click();
    track(KeltoStat::BUY_FROM_SHOP, KeltoStat::OPEN_POPUP_BUY_FROM_SHOP);
    DialogManager::showDialog(Dialogs::PopupShop({}));
}

void openFirstPurchase() {
    if (!SeedPacksList::firstPurchaseItem() || DialogManager::isPending(Dialogs::PopupSaleCoins))
        return;
    click();
    MapLock::forAMoment();
    FirstPayPromo::track(KeltoStat::OPEN_POPUP_FP_PROMO);
    DialogManager::showDialog(Dialogs::PopupSaleCoins);
    Stat::paymentFirstPurchase();
}

void openStarterPack() {
    if (isRefused())
        return;
    if (DialogManager::isPending(Dialogs::PopupStarterPack))
        return Log::w("[ScreenMap]::onStartPackHandler - PopupStarterPack is pending");
    click();
    DialogManager::showDialog(Dialogs::PopupStarterPack({.isFromButtonClick = true}));
    track(KeltoStat::BUY_STARTERPACK, KeltoStat::OPEN_POPUP_STARTERPACK);
}

bool openWheel() {
    Log::add("[ScreenMap]", "Wheel Button Clicked");
    click();
    if (player().mirel_level() <= GameConstants::UNLOCK_WHEEL_OF_FORTUNE_LEVEL) {
        Log::w("[ScreenMap]", "Abort Open Wheel Unavailable On Level", player().mirel_level());
        return false;
    }
    MapLock::forAMoment();
    if (!NetworkChecker::getNetworkAvailable(true))
        return false;
    DialogManager::showDialog(Dialogs::PopupWheel({connectionState().wheelPrizes}));
    return true;
}

void inviteFriends() {
    if (!DialogManager::isPending(Dialogs::PopupInviteFriends))
        DialogManager::showDialog(Dialogs::PopupInviteFriends);
}

/// Who is stranded in the first world has no other way back once the invitation is closed.
void openMiniMap() {
    DialogManager::showDialog(screenState().isStranded ? Dialogs::PopupMirelWorld : Dialogs::PopupLocationPreview);
}

void exitMine() {
    if (!screenState().isMine() || !Display::mineLocation())
        return;
    Display::mineLocation()->hideMineLocation();
    click();
}

void goHome() {
    // The map tutorial, which locks the HUD, asks for this very tap.
    if (!tutorialState().isMapTutorial && isRefused())
        return;
    click();
    if (!Display::mainMap())
        return;
    MapMediator::positToHome();
    if (tutorialState().isMapTutorial)
        displayDispatcher().dispatch(GameEvent(GameEvent::TUTORIAL_CAME_HOME));
}

void goToPlayer() {
    click();
    MapMediator::positToMe();
}

bool mayToggleSettings() {
    if (isRefused())
        return false;
    Log::add("[ScreenMap]", "::onSettingsClickHandler");
    click();
    return true;
}

} // namespace game::HudActions
