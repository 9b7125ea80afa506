#include "shell/windows/StartSequence.h"

#include "core/GameConstants.h"
#include "core/log/Log.h"
#include "core/net/NetworkChecker.h"
#include "player/User.h"
#include "player/actions/UserActions.h"
#include "player/catalog/LocationList.h"
#include "player/catalog/SeedPacksList.h"
#include "server/ConnectionState.h"
#include "shell/CrossPromo.h"
#include "shell/windows/StartWindows.h"
#include "social/mail/UserMail.h"
#include "state/ScreenState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/FriendDialogs.h"
#include "ui/dialogs/requests/MapDialogs.h"
#include "ui/dialogs/requests/OfferDialogs.h"
#include "ui/dialogs/requests/ShopDialogs.h"

#include <algorithm>
#include <map>

namespace game {
namespace {

constexpr const char* MUST_SHOW[] = {"PopupDailyBonus", "PopupPromoKnobelMix", "PopupPromoWisteraMix",
                                     "PopupCrosspromo", "PopupFbSale",         "PopupFbSaleCoins",
                                     "PopupMirelWorld", "PopupWheel",          "PopupFacebookConnect"};

/// What is known of a window. A name that the table lacks is due, and opens nothing.
struct Window {
    std::function<bool()> isDue = [] { return true; };
    std::function<bool()> open = [] { return false; }; ///< true when it has taken one of the places
};

bool showIf(bool condition, DialogRequest request) {
    if (condition)
        DialogManager::showDialog(std::move(request));
    return condition;
}

bool openSale() {
    if (SeedPacksList::isFirstPurchaseAllowed())
        return showIf(true, Dialogs::PopupSaleCoins);
    if (StartWindows::offerBoosterSale())
        return true;
    Log::e("Try show window for actions, but actions is not active");
    return false;
}

bool openWheel() {
    showIf(NetworkChecker::getNetworkAvailable(), Dialogs::PopupWheel({connectionState().wheelPrizes}));
    return true;
}

Window promotion(DialogKey<> dialog, bool alwaysDue = false) {
    return {[=] { return alwaysDue || CrossPromo::instance().isAllowed(dialog); },
            [=] {
                const bool allowed = CrossPromo::instance().isAllowed(dialog);
                if (!allowed)
                    Log::add("[showWindowsOnStartGame]", dialog.toString(), "not allowed. Skip");
                return showIf(allowed, dialog);
            }};
}

Window windowNamed(const std::string& name) {
    const auto never = [] { return false; };
    const std::map<std::string, Window> windows = {
        {"PopupSaleShop",
         {[] { return SeedPacksList::firstPurchaseItem() || UserActions::isActionActive(UserActions::TYPE_SHOP); },
          openSale}},
        {"PopupMail", {[] { return UserMail::hasMail() != 0; }, [] { return showIf(true, Dialogs::PopupMail); }}},
        // The first world has no such level, so the wheel never opens by itself.
        {"PopupWheel", {[] { return player().level() >= GameConstants::UNLOCK_WHEEL_OF_FORTUNE_LEVEL; }, openWheel}},
        {"PopupDailyBonus",
         {SeedPacksList::isDailyBonus,
          [] {
              return showIf(SeedPacksList::isDailyBonus(), Dialogs::PopupDailyBonus({SeedPacksList::dailyBonus()}));
          }}},
        {"PopupMirelWorld",
         {[] {
              return screenState().screen == MAIN_SCREEN && player().mirel_level() < LocationList::FIRST_MIREL_LEVEL;
          },
          [] { return showIf(player().mirel_level() <= LocationList::FIRST_MIREL_LEVEL, Dialogs::PopupMirelWorld); }}},
        {"PopupPromoKnobelMix", promotion(Dialogs::PopupPromoKnobelMix)},
        {"PopupPromoWisteraMix", promotion(Dialogs::PopupPromoWisteraMix)},
        {"PopupCrosspromo", promotion(Dialogs::PopupCrosspromo, true)},
        {"PopupGiftPayed", {.open = [] { return !showIf(true, Dialogs::PopupGiftPayed); }}},
        {"PopupStartupPromoQr", {never}},
        {"PopupOkOffer", {never}},         // needs the data of a sale that Odnoklassniki does not send
        {"PopupFacebookConnect", {never}}, // the game needs no further permissions
    };
    const auto found = windows.find(name);
    return found == windows.end() ? Window() : found->second;
}

} // namespace

StartSequence::StartSequence()
    : _candidates{{"PopupInviteFriends", 2}, {"PopupSaleShop", 10}, {"PopupMail", 3},
                  {"PopupStarterPack", 9},   {"PopupOkOffer", 11},  {"PopupStartupPromoQr", 1},
                  {"PopupInviteFriends", 1}} {}

void StartSequence::build(const Value& reported) {
    _names.clear();
    if (giftPayed.truthy())
        _names.emplace_back("PopupGiftPayed");
    for (const Value& shown : reported.items()) {
        const auto candidate = std::ranges::find(_candidates, shown["name"].toText(), &Candidate::name);
        if (shown["expire"].toNumber() > 0 && candidate != _candidates.end())
            _candidates.erase(candidate);
    }
    std::erase_if(_candidates, [](const Candidate& candidate) { return !windowNamed(candidate.name).isDue(); });
    std::ranges::stable_sort(_candidates, std::greater(), &Candidate::priority);

    for (const char* name : MUST_SHOW)
        if (windowNamed(name).isDue())
            _names.emplace_back(name);
    for (const Candidate& candidate : _candidates)
        if (std::ranges::count(_names, candidate.name) == 0)
            _names.push_back(candidate.name);
}

void StartSequence::open() const {
    if (tutorialState().isRunning || tutorialState().isMapTutorial)
        return;
    if (_names.empty())
        Log::e("No windows to show on start game!");
    else
        DialogManager::hideCurrentDialogs();

    int opened = 0;
    for (const std::string& name : _names) {
        if (opened == LIMIT_WINDOWS_ON_START)
            break;
        opened += windowNamed(name).open();
    }
    showIf(bonusPrize.truthy(), Dialogs::PopupBonusPrize({bonusPrize}));
}

} // namespace game
