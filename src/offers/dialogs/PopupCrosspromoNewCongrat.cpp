/*
 * Greets the player for a completed step and, once hidden, asks for the prize that is owed.
 */
#include "offers/dialogs/PopupCrosspromoNewCongrat.h"

#include "offers/OffersHelper.h"

namespace game {

void PopupCrosspromoNewCongrat::onConstructComplete() {
    buildFrame("promo_done_title", "continue_btn", [this] { hide(); });
    // Several steps may arrive together, and the first is named; the list must not be empty.
    setText("tfHeadline", questOf(StepsVO(data().steps[0])));
    setToken("txt", "promo_done_text");
    DialogOf::onConstructComplete();
}

void PopupCrosspromoNewCongrat::onHideComplete() {
    OffersHelper::checkRewards();
    DialogOf::onHideComplete();
}

} // namespace game
