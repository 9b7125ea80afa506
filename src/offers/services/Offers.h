#pragma once

#include "offers/services/OfferLedger.h"
#include "offers/services/PromoService.h"

namespace game {

/// The client of the offers service, for one player on one network. An offer that is accepted gives a prize for each of
/// its steps. The device decides what is done and paid; the service is told, and told again at the next start when it
/// has not heard.
class Offers : public PromoService {
public:
    Offers() : PromoService("Offers") {}

    /// Asks for the offers; `storePrefix` names the local store.
    void init(OffersServiceVO parameters, const std::string& storePrefix, std::string languageCode);
    std::function<void()> callbackFunctionInit;

    /// The first offer that has open steps; none when there is none.
    const OfferVO* current() const;
    /// It counts once the service has said yes.
    void accept(const std::string& offerId, std::function<void(bool accepted)> onAnswer);

    /// Finishes the steps of accepted offers that this level of Mirel's world (from 1) completes, and gives the last
    /// such step of each offer.
    std::vector<StepsVO> checkDoneOffer(int level);
    /// Finished, and not yet paid.
    std::vector<StepsVO> rewards() const { return _ledger.owed(); }
    /// False when the player has changed since.
    bool owes(const StepsVO& step) const;
    /// Gives the prize, if it is still owed.
    void payOut(const StepsVO& step);

private:
    const ShowRules* rules() const override { return current() ? &current()->rules : nullptr; }
    void takeOffers(const Value& offers);
    void ask(std::string_view path, const Value& fields, OnReply onReply = {});
    void report(const std::vector<std::string>& stepIds, StepsVO::State state);

    OffersServiceVO _parameters;
    std::string _language;
    OfferLedger _ledger;
    std::vector<OfferVO> _offers;
};

} // namespace game
