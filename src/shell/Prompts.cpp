#include "shell/Prompts.h"

#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "device/notifications/LocalPushManager.h"
#include "engine/base/RunState.h"
#include "engine/time/Clock.h"
#include "player/User.h"
#include "state/CurrentNetwork.h"
#include "state/ScreenState.h"
#include "state/SharedManager.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/NoticeDialogs.h"

#include <algorithm>

namespace game {
namespace {

constexpr const char* DSH_PP_FB_NAME = "dataShowPopupFBLogin"; ///< the day of the month of the last showing
constexpr const char* P_IS_R_NAME = "playerIsRated";           ///< true while there is no answer
constexpr int RATE_ABOVE_LEVEL = 9;

struct RateAnswer {
    bool given = false;
};

int today() {
    return localTime(wallMs()).day;
}

} // namespace

bool LoginOffer::isCanShow() {
    if (!CurrentNetwork::isNO())
        return false;
    const int lastShown =
        SharedManager::getOrSetSettingByDefaultVal(SharedManager::KEY_COOKIES, DSH_PP_FB_NAME, -1).toInt();
    return player().mirel_level() >= LEVEL_SHOW_POPUP && lastShown != today();
}

void LoginOffer::queue() {
    DialogManager::showDialog(Dialogs::PopupFBLogin, {.screen = MAIN_SCREEN});
}

void LoginOffer::markShownToday() {
    SharedManager::setSetting(SharedManager::KEY_COOKIES, DSH_PP_FB_NAME, today());
}

bool RatePrompt::canShow() {
    bool& answered = runState<RateAnswer>().given;
    if (answered) {
        Log::add("PopupRate  = _canShow - false. Client.");
        return false;
    }
    answered = !SharedManager::getOrSetSettingByDefaultVal(SharedManager::KEY_COOKIES, P_IS_R_NAME, true).truthy();
    if (answered) {
        Log::add("PopupRate  -= _canShow - false. Sared.");
        return false;
    }
    return NetworkChecker::getNetworkAvailable(false) && player().level() > RATE_ABOVE_LEVEL;
}

void RatePrompt::markAnswered() {
    runState<RateAnswer>().given = true;
    SharedManager::setSetting(SharedManager::KEY_COOKIES, P_IS_R_NAME, false);
}

void NotificationPrompt::offerAfterWin() {
    if (LocalPushManager::choosesByKind() && std::ranges::count(SHOW_AFTER_LEVELS, player().mirel_level() - 1) > 0 &&
        !LocalPushManager::pushSettings().has(LocalPushManager::KEY_DIALOG))
        DialogManager::showDialog(Dialogs::PopupNotification);
}

} // namespace game
