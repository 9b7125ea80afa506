#pragma once

#include "device/billing/Transactions.h"
#include "engine/base/Object.h"
#include "engine/time/Promise.h"

#include <map>

namespace game {

/// The way of a sold purchase: the server verifies it, the save is credited, the store and the server are told.
/// Every step may be repeated, so one that fails only leaves the transaction in the books for another try.
class Settlement : public Object {
public:
    static constexpr double VERIFY_TIMEOUT = 15'000;
    // Reasons of failure, beside those of the request.
    static constexpr const char* INVALID = "Error Purchase Invalid";
    static constexpr const char* NOT_CREDITED = "Error Purchase Not Credited";

    /// Resolves when the player has what was bought.
    Promise<> settle(const Transaction& transaction, bool isRestore);

private:
    void credit(const Transaction& transaction, bool isRestore, const Deferred<>& done);
    void finish(const Transaction& transaction);

    std::map<std::string, Promise<>> _running; ///< by token
};

} // namespace game
