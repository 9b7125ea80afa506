/*
 * Shows the banner service's advert with its title and picture, and one button that follows the
 * link. onData() keeps its own reference to the advert, so the dialog still has it if the service
 * is replaced meanwhile.
 */
#include "offers/dialogs/PopupCrosspromoNewBanner.h"

#include "offers/OffersHelper.h"

namespace game {

void PopupCrosspromoNewBanner::onData() {
    const InGameBanner* banner = OffersHelper::getBanner();
    if (!banner || !banner->initialised())
        return hide();
    _advert = banner->advert();
}

void PopupCrosspromoNewBanner::onConstructComplete() {
    buildFrame("promo_game_title", "play_btn", [this] {
        _advert->openLink();
        hide();
    });
    setText("tfHeadline", _advert->title());
    _advert->putInto(sprite("ContainerImage"));
    OfferDialog::onConstructComplete();
}

} // namespace game
