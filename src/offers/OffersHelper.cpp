/*
 * Keeps the offer and banner services for the run and decides when their dialogs may open. Each
 * request goes through show(), which drops a dialog that is already pending, holds it during a
 * level and otherwise passes it to DialogManager. A completed step leads to a greeting through
 * checkDoneOffers(), an owed prize to its dialog through checkRewards().
 */
#include "offers/OffersHelper.h"

#include "core/config/CommonSettings.h"
#include "engine/base/RunState.h"
#include "state/CurrentNetwork.h"
#include "state/MobileDevicePropertiesUtil.h"
#include "state/ScreenState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/OfferDialogs.h"

#include <algorithm>

namespace game {
namespace {

struct Clients {
    Ref<Offers> offers;
    Ref<InGameBanner> banner;
    std::vector<DialogRequest> held; ///< asked for in a level
};

template <class Service>
void replace(Ref<Service>& kept, Ref<Service> service) {
    // The new service is in place before the old one is disposed, so a call to the getter during
    // dispose() already finds the new one. A null service just ends the old.
    if (const Ref<Service> old = std::exchange(kept, std::move(service)))
        old->dispose();
}

} // namespace

Offers* OffersHelper::getOffers() {
    return runState<Clients>().offers;
}

void OffersHelper::setOffers(Ref<Offers> offers) {
    replace(runState<Clients>().offers, std::move(offers));
}

InGameBanner* OffersHelper::getBanner() {
    return runState<Clients>().banner;
}

void OffersHelper::setBanner(Ref<InGameBanner> banner) {
    replace(runState<Clients>().banner, std::move(banner));
}

std::string OffersHelper::getUserId(bool mobile) {
    return CurrentNetwork::isFb() && !mobile ? identifiers().cp_id : CommonSettings::instance().getUniqueDeviceID();
}

void OffersHelper::checkDoneOffers() {
    if (!getOffers())
        return;
    if (const std::vector<StepsVO> steps = getOffers()->checkDoneOffer(Audience::ofPlayer().level); !steps.empty())
        giveGreeting(steps);
}

void OffersHelper::giveGreeting(const std::vector<StepsVO>& steps) {
    Value sent = Value::list();
    // The dialog receives the steps in the form in which they were sent and builds its own StepsVO
    // from them.
    for (const StepsVO& step : steps)
        sent.push(step.sent);
    show(Dialogs::PopupCrosspromoNewCongrat({.steps = sent}));
}

void OffersHelper::checkRewards() {
    if (!getOffers() || !getOffers()->initialised())
        return;
    // One prize at a time: PopupOfferRewards pays it out and then calls this again, until nothing
    // is owed.
    if (const std::vector<StepsVO> owed = getOffers()->rewards(); !owed.empty())
        show(Dialogs::PopupOfferRewards({.step = owed.front().sent}));
}

void OffersHelper::show(const DialogRequest& request) {
    if (isPending(request.id))
        return;
    // The way to the map empties the manager's queues.
    if (screenState().isGame())
        runState<Clients>().held.push_back(request);
    else
        DialogManager::showDialog(request);
}

void OffersHelper::showHeld() {
    // The list is emptied before the loop. Otherwise show() would find each request still held,
    // take it for pending and drop it. It may also hold a request anew without changing the list
    // that is being walked.
    for (const DialogRequest& request : std::exchange(runState<Clients>().held, {}))
        show(request);
}

bool OffersHelper::isPending(DialogId dialog) {
    // A dialog waits either with the manager or in the held list, so both are asked.
    return DialogManager::isPending(dialog) ||
           std::ranges::count(runState<Clients>().held, dialog, &DialogRequest::id) > 0;
}

} // namespace game
