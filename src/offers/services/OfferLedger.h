#pragma once

#include "offers/services/OfferRecords.h"

namespace game {

/// The steps that a player has finished, in a local store. One that is owed is kept whole, so its prize outlasts the
/// offer; of one that is paid the id stays for ever.
class OfferLedger {
public:
    explicit OfferLedger(std::string store = {}) : _store(std::move(store)) {}

    StepsVO::State stateOf(const std::string& stepId) const;
    /// The oldest first.
    std::vector<StepsVO> owed() const;
    /// A step never goes back to an earlier state.
    void note(const StepsVO& step, StepsVO::State state);

private:
    std::string _store;
};

} // namespace game
