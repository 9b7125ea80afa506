#include "shell/windows/StartWindowsManager.h"

#include "analytics/KeltoStat.h"
#include "analytics/KeltoStatWrapper.h"
#include "core/config/SharedObjectModel.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "engine/base/Random.h"
#include "engine/formats/Numbers.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "player/actions/UserActions.h"
#include "player/catalog/SeedPacksList.h"
#include "player/catalog/ShopListItems.h"
#include "server/ConnectionState.h"
#include "shell/Display.h"
#include "shell/windows/StartWindows.h"
#include "social/friends/FriendsManager.h"
#include "state/ServerClock.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/TesselBaseDialog.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

#include <algorithm>

namespace game {
namespace {

constexpr double DAY_MS = 86'400'000;
constexpr int LONG_VIP_FROM_DAY = 7;

// Each window has a plain store of its name.
constexpr const char* LAST_DATE = "last_date"; ///< milliseconds
constexpr const char* HAS_SHOWN = "hasShown";

void remember(const std::string& window, const char* field, const Value& value) {
    SharedObjectModel::setSetting(window, field, value);
    SharedObjectModel::flushData(window);
}

bool isDue(const std::string& window, int delay) {
    const Value lastDate = SharedObjectModel::getSetting(window, LAST_DATE);
    if (lastDate.isNone() && delay >= 0)
        return true;
    const double days = roundHalfUp((wallMs() - lastDate.toNumber()) / DAY_MS);
    switch (delay) {
    case StartWindowsManager::DELAY_ALWAYS: return true;
    case StartWindowsManager::DELAY_DAYLY: return localTime(lastDate.toNumber()).day != localTime(wallMs()).day;
    case StartWindowsManager::DELAY_2_OR_4: return days >= (player().action_seeds > 0 ? 4 : 2);
    case StartWindowsManager::DELAY_WEEKLY: return days > 7;
    case StartWindowsManager::DELAY_ONCE: return !SharedObjectModel::getSetting(window, HAS_SHOWN).truthy();
    default: return false;
    }
}

} // namespace

StartWindowsManager::StartWindowsManager() {
    if (SeedPacksList::needActionPack() || SeedPacksList::hasActionPackForDonators()) {
        addToRandom("SeedsSaleDialog");
        addToRandomOnMap("SeedsSaleDialog");
    }
    if (UserActions::isActionActive(UserActions::TYPE_SHOP))
        addToRandomOnMap("ShopSaleDialog");
}

StartWindowsManager& StartWindowsManager::instance() {
    return runState<StartWindowsManager>();
}

void StartWindowsManager::addToShow(const std::string& name, int delay) {
    if (name == "ActionDialog")
        addToRandom(name);
    if (!isDue(name, delay))
        return;
    _queueWindows.push_back(name);
    if (_queueWindows.size() == 1 && screenState().isMap() && player().level() > 1)
        showNextOfQueue();
}

void StartWindowsManager::closeWindow(const std::string& name) {
    if (_queueWindows.empty())
        return;
    if (std::ranges::count(_queueWindows, name == "GiftPopupOk" ? "GiftPopup" : name) > 0)
        _queueWindows.pop_front();
    if (player().level() >= 3)
        showNextOfQueue();
}

void StartWindowsManager::showNextOfQueue() {
    while (!_queueWindows.empty() && _queueWindows.front().empty())
        _queueWindows.pop_front();
    if (_alreadyShow >= LIMIT_WINDOWS)
        _queueWindows.clear();
    if (_queueWindows.empty()) {
        // The run's one series is over.
        if (_alreadyShow == 1)
            _alreadyShow = LIMIT_WINDOWS;
        return;
    }
    const std::string name = _queueWindows.front();
    if (!showWindow(name))
        return;
    if (name != "AppStoreGooglePlayDialog")
        remember(name, LAST_DATE, wallMs());
    ++_alreadyShow;
}

void StartWindowsManager::setShown(const std::string& name) {
    remember(name, HAS_SHOWN, 1);
}

void StartWindowsManager::Round::add(const std::string& name) {
    names.push_back(name);
    shuffle(names);
}

void StartWindowsManager::showRandomWindow() {
    const bool inLevel = screenState().isGame();
    if (inLevel ? !Display::screenGame() || Display::screenGame()->isLevelWon() : !screenState().isMap())
        return;
    Round& round = inLevel ? _inLevel : _onMap;
    if (round.names.empty())
        return;
    round.next %= round.names.size();
    const std::string name = round.names[round.next++];
    if (!isPopupActive && !isDialogActive)
        showWindow(name);
}

void StartWindowsManager::Round::remove(const std::string& name) {
    next -= std::count(names.begin(), names.begin() + next, name);
    std::erase(names, name);
}

void StartWindowsManager::removeFromRandom(const std::string& name) {
    _inLevel.remove(name);
    _onMap.remove(name);
}

void StartWindowsManager::removeAllVipsFromRandom() {
    for (const char* name : {"SubscriptionPopUp30Days", "SubscriptionPopUp7Days", "SubscriptionPopUp1Day"})
        removeFromRandom(name);
}

bool StartWindowsManager::showWindow(const std::string& name) {
    const TutorialState& tutorial = tutorialState();
    if (tutorial.onScreen || tutorial.isMapTutorial || tutorial.isRunning) {
        Log::add("[StartWindowsManager]", "Skip Window During Tutorial", name);
        return false;
    }

    if (name == "SendInvitesToFriendsDialog" || name == "PopupInviteFriends") {
        if (FriendsManager::instance().notInAppFriends().empty())
            return giveWay(name);
        DialogManager::showDialog(Dialogs::PopupInviteFriends);
    } else if (name == "SeedsSaleDialog") {
        if (!SeedPacksList::isFirstPurchaseAllowed())
            return giveWay(name);
        DialogManager::showDialog(Dialogs::PopupSaleCoins);
        KeltoStatWrapper::trackCustom(KeltoStat::FIRST_PAY_PROMO, KeltoStat::SHOW_POPUP_FP_PROMO);
    } else if (name == "WheelDialog" && NetworkChecker::getNetworkAvailable()) {
        DialogManager::showDialog(Dialogs::PopupWheel({connectionState().wheelPrizes}));
    } else if (name == "MailDialog") {
        DialogManager::showDialog(Dialogs::PopupMail);
    } else if (name == "ShopDialog") {
        DialogManager::showDialog(Dialogs::PopupShop);
    } else if (name == "ShopSaleDialog") {
        const bool newcomer = player().dayAfterRegister() < LONG_VIP_FROM_DAY;
        StartWindows::offerBoosterSale(newcomer ? ShopListItems::VIP_SUBSCRIPTION_30_DAY : 0);
    } else if (name == "ActionDialog" && actionDialogData["end_date"].toNumber() < ServerClock::getUnixTime()) {
        actionDialogData = Value::object();
    }
    return true;
}

bool StartWindowsManager::giveWay(const std::string& name) {
    removeFromRandom(name);
    showRandomWindow();
    return false;
}

void StartWindowsManager::setActiveWIndow(TesselBaseDialog* window) {
    _activeWindow = window;
}

void StartWindowsManager::closeActiveWindow() {
    if (const Ref<TesselBaseDialog> window = std::exchange(_activeWindow, {}).get(); window && !window->disposed())
        window->hide();
}

} // namespace game
