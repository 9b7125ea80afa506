#include "app/lifecycle/InactiveController.h"

#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "engine/display/Stage.h"
#include "engine/input/KeyEvent.h"
#include "engine/input/TouchEvent.h"
#include "engine/time/App.h"
#include "friends/requests/PopupInviteFriendsItem.h"
#include "player/catalog/SeedPacksList.h"
#include "social/FriendRequest.h"
#include "social/friends/FriendsManager.h"
#include "state/AppState.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"

#include <algorithm>
#include <cmath>

namespace game {
namespace {

bool hasFriendToInvite() {
    return std::ranges::any_of(FriendsManager::instance().notInAppFriends(), [](const SocApiUser* user) {
        return PopupInviteFriendsItem::isFriendAllowedForRequest(user, FriendRequest::FRIEND_REQUEST_INVITE);
    });
}

} // namespace

void InactiveController::init(double delayMs, std::function<void()> onIdle, std::function<void()> onReturn) {
    InactiveController* watch = &runState<InactiveController>();
    watch->_onIdle = std::move(onIdle);
    watch->_onReturn = std::move(onReturn);
    watch->_timer = make<Timer>(std::max(delayMs, SHORTEST_DELAY_MS));
    watch->_timer->on(Timer::TIMER, watch, [watch] { watch->_onIdle(); });
    watch->_timer->start();
    app().on(App::ACTIVATE, watch, &InactiveController::onActivate);
    app().on(App::DEACTIVATE, watch, &InactiveController::onDeactivate);
    stage().on(TouchEvent::TOUCH, watch, &InactiveController::onAction);
    stage().on(KeyEvent::KEY_UP, watch, &InactiveController::onAction);
}

void InactiveController::onAction() {
    _timer->reset();
    _timer->start();
    if (wasAway())
        _onReturn();
}

void InactiveController::onDeactivate() {
    _seenAtMs = wallMs();
    _timer->reset();
}

void InactiveController::onActivate() {
    const bool wasIdle = wasAway();
    _onReturn();
    if (wasIdle)
        _onIdle();
    _timer->start();
}

/// By the calendar: the machine may have slept, or its clock may have been put right.
bool InactiveController::wasAway() {
    return std::abs(wallMs() - std::exchange(_seenAtMs, wallMs())) >= _timer->delay();
}

void inviteIdlePlayer() {
    Log::i("[Main]", "Inactive Mode Entered");
    if (appState().deactivated)
        return Log::i("[Main]", "Skip Inactive Dialogs App Deactivated");
    if (!CurrentNetwork::isFb())
        return Log::i("[Main]", "Skip Inactive Dialogs No Soc Connection");
    // The bonus of a new day is still on its way.
    if (DialogManager::isDialogs() || !DialogManager::isQueueEmpty() || tutorialState().onScreen ||
        SeedPacksList::isDailyBonusOver())
        return Log::i("[Main]", "Skip Inactive Dialogs Somewhat Shown");
    if (!hasFriendToInvite())
        return Log::i("[Main]", "Skip Inactive Dialogs Nobody To Invite");
    NetworkChecker::checkNetwork().then([] {
        const ScreenState& screens = screenState();
        if (screens.isMap() || screens.isMine() || screens.isGame())
            DialogManager::showDialog(Dialogs::PopupInviteFriends);
        else
            Log::i("[Main]", "Inactive Mode Entered - menu");
    });
}

} // namespace game
