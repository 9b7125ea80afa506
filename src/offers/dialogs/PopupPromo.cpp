/*
 * Recommends one of several games with a single layout, where the dialog's id picks the row of
 * PROMOTIONS. isAllowed() asks for a link from the launch that leads to a store and for a setting
 * that is not yet set. onConstructComplete() sets it, which closes the way for the next time.
 */
#include "offers/dialogs/PopupPromo.h"

#include "state/LaunchVarsHelper.h"
#include "state/SharedManager.h"
#include "ui/dialogs/requests/OfferDialogs.h"
#include "widgets/StoreLink.h"

#include <algorithm>

namespace game {
namespace {

struct Promotion {
    DialogId dialog; ///< its name is also the setting that tells that it was shown
    const char* game;
    const char* linkParameter; ///< of the launch

    std::string link() const { return LaunchVarsHelper::launchVars()[linkParameter].toText(); }
};

constexpr Promotion PROMOTIONS[] = {
    {Dialogs::PopupCrosspromo, "Wistera Mix", "wistera_mix_promo3"},
    {Dialogs::PopupPromoKnobelMix, "Knobel Mix", "knobel_mix_promo"},
    {Dialogs::PopupPromoWisteraMix, "Wistera Mix", "wistera_mix_promo"},
};

const Promotion* promotionOf(DialogId dialog) {
    // When nothing matches, find() returns the end of the table, which must not be read; callers
    // get null instead.
    const Promotion* found = std::ranges::find(PROMOTIONS, dialog, &Promotion::dialog);
    return found == std::end(PROMOTIONS) ? nullptr : found;
}

} // namespace

bool PopupPromo::isAllowed(DialogId dialog) {
    const Promotion* promotion = promotionOf(dialog);
    // A dialog that is not in the table is refused before its link is read.
    return promotion && leadsToStore(promotion->link()) &&
           !SharedManager::getSetting(SharedManager::KEY_COOKIES, dialog.name).truthy();
}

void PopupPromo::onConstructComplete() {
    const Promotion* promotion = promotionOf(id());
    // Stored as the dialog is built, not on the tap, so a player who closes it by the cross is not
    // asked again.
    SharedManager::setSetting(SharedManager::KEY_COOKIES, id().name, true);
    // The pointer leads into a table that lives as long as the program, so the button may keep it.
    // The dialog must be opened with an id from that table.
    buildFrame("promo_game_title", "play_btn", [=, this] {
        openStoreLink(promotion->link());
        hide();
    });
    setText("tfHeadline", promotion->game);
    setToken("txt", "promo_game_text");
    OfferDialog::onConstructComplete();
}

} // namespace game
