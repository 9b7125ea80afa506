#include "offers/services/Offers.h"

#include "core/util/OptionallyCall.h"
#include "core/util/Printable.h"
#include "core/util/Texts.h"
#include "core/util/Utils.h"
#include "player/saves/Saves.h"
#include "server/Connection.h"

#include <algorithm>

namespace game {

using State = StepsVO::State;

namespace {

constexpr const char* LAST_PAID = "last_offer_step"; ///< in the save

} // namespace

void Offers::init(OffersServiceVO parameters, const std::string& storePrefix, std::string languageCode) {
    _parameters = std::move(parameters);
    _language = std::move(languageCode);
    _store = storePrefix;
    _ledger = OfferLedger(storePrefix);
    ask("get/", {}, [this](const Value& reply) {
        if (!reply.isObject())
            return;
        takeOffers(reply["offers"]);
        _hasAnswered = true;
        log("info", concat(_offers.size(), " offers"));
        optionallyCall(callbackFunctionInit);
    });
}

/// Of the service and the ledger, the one that is further on is right, and the other learns it.
void Offers::takeOffers(const Value& offers) {
    std::map<State, std::vector<std::string>> unheard;
    for (const Value& sent : offers.items()) {
        for (StepsVO& step : _offers.emplace_back(sent).steps) {
            _ledger.note(step, step.state);
            if (const State known = _ledger.stateOf(step.id); std::exchange(step.state, known) != known)
                unheard[known].push_back(step.id);
        }
    }
    for (const auto& [state, ids] : unheard)
        report(ids, state);
}

const OfferVO* Offers::current() const {
    const auto found = std::ranges::find_if(_offers, [](const OfferVO& offer) { return !offer.openSteps().empty(); });
    return found == _offers.end() ? nullptr : &*found;
}

void Offers::accept(const std::string& offerId, std::function<void(bool)> onAnswer) {
    ask("accept/", Value::object({{"offer_id", offerId}}), [=, this](const Value& reply) {
        const bool accepted = reply["status"] == "ok";
        for (OfferVO& offer : _offers)
            offer.accepted |= accepted && offer.id == offerId;
        onAnswer(accepted);
    });
}

std::vector<StepsVO> Offers::checkDoneOffer(int level) {
    std::vector<StepsVO> lastOfEach;
    if (!initialised())
        return lastOfEach;
    std::vector<std::string> ids;
    for (OfferVO& offer : _offers) {
        const StepsVO* last = nullptr;
        for (StepsVO& step : offer.steps) {
            if (!offer.accepted || step.state != State::Open || !step.isReachedAt(level))
                continue;
            step.state = State::Done;
            _ledger.note(step, State::Done);
            ids.push_back(step.id);
            last = &step;
        }
        if (last)
            lastOfEach.push_back(*last);
    }
    if (!ids.empty())
        report(ids, State::Done);
    return lastOfEach;
}

bool Offers::owes(const StepsVO& step) const {
    return initialised() && _ledger.stateOf(step.id) == State::Done;
}

void Offers::payOut(const StepsVO& step) {
    if (!owes(step))
        return;
    // The goods and the note of them are on the disk before the debt is struck out. A run that ends between the two is
    // asked for this step again, and for no other.
    if (Saves::load("", false)[LAST_PAID].toText() != step.id) {
        const Saves::Together together;
        Connection::giveOffersRewards(Value::list({step.sent}));
        Saves::save(Value::object({{LAST_PAID, step.id}}));
        Saves::writeAllSaves();
        Connection::queueSendSave();
    }
    _ledger.note(step, State::Paid);
    report({step.id}, State::Paid);
}

void Offers::report(const std::vector<std::string>& stepIds, State state) {
    ask("mob/complete/",
        Value::object({{"steps", join(stepIds, ",")}, {"state", state == State::Paid ? "paid" : "done"}}));
}

void Offers::ask(std::string_view path, const Value& fields, OnReply onReply) {
    Value query = Utils::extend({}, {_parameters.audience.toQuery(), fields});
    query.set("user_id", _parameters.userId).set("mobile_user_id", _parameters.mobileUserId).set("lang", _language);
    request(_parameters.offerUrl, concat(path, _parameters.appId), query, std::move(onReply));
}

} // namespace game
