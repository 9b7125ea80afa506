#include "offers/dialogs/PopupOfferRewards.h"

#include "engine/time/Clock.h"
#include "offers/OffersHelper.h"

namespace game {

/// Another player may have logged in while the dialog waited.
void PopupOfferRewards::onData() {
    const Offers* offers = OffersHelper::getOffers();
    if (!offers || !offers->owes(StepsVO(data().step)))
        hide();
}

void PopupOfferRewards::onConstructComplete() {
    const StepsVO step(data().step);
    buildFrame("title_prize", "take_btn", [this] { hide(); });
    setText("tfQuest", questOf(step));
    showPrizes("", step.prize);

    // Fewer than three stand in the middle.
    const double shift =
        (node("Prize2").x() - node("Prize1").x()) * (PRIZE_PLACES - std::min(PRIZE_PLACES, step.prize.size())) / 2;
    for (const char* place : {"Prize1", "Prize2"})
        node(place).setX(node(place).x() + shift);
    DialogOf::onConstructComplete();
}

void PopupOfferRewards::onHideComplete() {
    if (Offers* offers = OffersHelper::getOffers()) {
        offers->payOut(StepsVO(data().step));
        // For the rest of this turn the manager counts the dialog as open, and would refuse another of its kind.
        after(0, OffersHelper::checkRewards, offers);
    }
    DialogOf::onHideComplete();
}

} // namespace game
