/*
 * Shows the open steps of the current offer and lets the player accept it. onData() copies the
 * offer, the layout is filled from that copy, and accept() sends its id to the service. The answer
 * comes back through onAnswer(), which opens the offer's link or gives the button back.
 */
#include "offers/dialogs/PopupOffersQuests.h"

#include "offers/OffersHelper.h"
#include "ui/root/PopupConnection.h"
#include "widgets/StoreLink.h"

namespace game {
namespace {

constexpr size_t ROWS = 3;

} // namespace

/// The offer may have been finished while the dialog waited.
void PopupOffersQuests::onData() {
    const Offers* offers = OffersHelper::getOffers();
    if (!offers || !offers->initialised() || !offers->current())
        return hide();
    // A copy, so that the rows and the button keep to one offer even if the service moves on to
    // another.
    _offer = *offers->current();
}

void PopupOffersQuests::onConstructComplete() {
    if (_offer->accepted)
        buildFrame("promo_quests_title", "alt_ok_btn", [this] { hide(); });
    else
        buildFrame("promo_quests_title", "promo_accept_btn", [this] { accept(); });
    setText("tfHeadline", _offer->title);
    showSteps();
    OfferDialog::onConstructComplete();
}

/// Fewer than three stand in the middle.
void PopupOffersQuests::showSteps() {
    const std::vector<StepsVO> steps = _offer->openSteps();
    // With rows 100 apart, a single step moves by 100 * (3 - 1) / 2 = 100, to where the second row
    // stood. Two steps move by 50, three by nothing.
    const double shift = (node("Step2").y() - node("Step1").y()) * (ROWS - std::min(ROWS, steps.size())) / 2;
    for (size_t i = 0; i < ROWS; ++i) {
        const std::string row = concat("Step", i + 1);
        showNode(row, i < steps.size());
        if (i < steps.size()) {
            node(row).setY(node(row).y() + shift);
            setText(row + ".tfQuest", questOf(steps[i]));
            showPrizes(row + ".", steps[i].prize);
        }
    }
}

/// The cross stays alive: a slow service must not hold the player.
void PopupOffersQuests::accept() {
    if (!OffersHelper::getOffers())
        return hide();
    enableBtnDialog(false);
    // The answer may come after the dialog has gone, so the callback holds it weakly and skips
    // onAnswer() then. Completed steps are checked in either case.
    OffersHelper::getOffers()->accept(_offer->id, [dialog = Weak<PopupOffersQuests>(this)](bool accepted) {
        if (dialog.get() && !dialog.get()->released())
            dialog.get()->onAnswer(accepted);
        // Some steps ask for nothing more.
        OffersHelper::checkDoneOffers();
    });
}

void PopupOffersQuests::onAnswer(bool accepted) {
    if (!accepted) {
        // The button works again, so the player can repeat the attempt.
        enableBtnDialog(true);
        return PopupConnection::show(false);
    }
    if (!_offer->link.empty())
        openStoreLink(_offer->link);
    hide();
}

} // namespace game
