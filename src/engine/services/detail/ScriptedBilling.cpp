/*
 * Plays a store whose answers come from the script, while this class remembers what was bought and
 * consumed in the run. `purchase` adds to `_bought`, `consume` moves a token to `_consumedTokens`,
 * and `owned` merges the script's list with the first and leaves out the second. These changes
 * happen when an answer succeeds, not when the call is made.
 */
#include "engine/services/detail/ScriptedBilling.h"

#include "engine/services/detail/ServiceScript.h"

#include <algorithm>

namespace eng {

namespace {

constexpr const char* UNAVAILABLE = "Unavailable";

Purchase purchaseOf(const Value& fields) {
    // Filled by position, so the order must stay that of the members of `Purchase`.
    return {fields["id"].toText(),        fields["token"].toText(), fields["receipt"].toText(),
            fields["signature"].toText(), fields["order"].toText(), fields["test"].truthy(),
            fields["payload"].toText()};
}

} // namespace

bool ScriptedBilling::available() {
    return _script.askNow("billing.available");
}

Promise<std::vector<Product>> ScriptedBilling::details(const std::vector<std::string>& ids) {
    return _script.ask("billing.details", {Value::listOf(ids)}, UNAVAILABLE, [ids](const Value& known) {
        std::vector<Product> products;
        for (const Value& product : known.items())
            if (std::count(ids.begin(), ids.end(), product["id"].toText()) > 0)
                products.push_back({product["id"].toText(), product["price"].toText(), product["currency"].toText()});
        return products;
    });
}

Promise<Purchase> ScriptedBilling::purchase(const std::string& id, const std::string& payload) {
    // Sets the flag and reads its old value in one step. A second purchase is logged and refused
    // without asking the script.
    if (std::exchange(_busy, true)) {
        _script.tell("billing.purchase", {id, payload});
        const Deferred<Purchase> refused;
        refused.reject("Busy");
        return refused.promise();
    }
    const auto promise = _script.ask("billing.purchase", {id, payload}, UNAVAILABLE, [=, this](const Value& fields) {
        Purchase bought = purchaseOf(fields);
        // The caller's payload replaces any in the script, and the id asked for fills in for a
        // missing one.
        bought.payload = payload;
        if (bought.id.empty())
            bought.id = id;
        _consumedTokens.erase(bought.token); // a repeating answer sells the same token again
        return _bought.emplace_back(bought);
    });
    // Added first, so the caller's own handlers find the store free.
    const auto release = [this] { _busy = false; };
    // Released on success and failure alike. An answer that never comes keeps the store busy, and
    // later purchases fail with "Busy".
    promise.then(release, release);
    return promise;
}

Promise<> ScriptedBilling::consume(const std::string& token) {
    return _script.ask("billing.consume", {token}, UNAVAILABLE, [this, token](const Value&) {
        std::erase_if(_bought, [&](const Purchase& bought) { return bought.token == token; });
        // Remembered because the script's own list may go on naming this token as owned.
        _consumedTokens.insert(token);
    });
}

Promise<std::vector<Purchase>> ScriptedBilling::owned() {
    return _script.ask("billing.owned", {}, UNAVAILABLE, [this](const Value& listed) {
        std::vector<Purchase> all;
        for (const Value& fields : listed.items())
            all.push_back(purchaseOf(fields));
        all.insert(all.end(), _bought.begin(), _bought.end());
        // Starting from a copy of the consumed tokens, one `insert` drops both consumed and
        // repeated ones. If the script lists t1 and t2, t2 and t3 were bought and t1 is consumed,
        // t2 and t3 are left.
        std::set<std::string> taken = _consumedTokens;
        std::vector<Purchase> left;
        for (const Purchase& one : all)
            if (taken.insert(one.token).second)
                left.push_back(one);
        return left;
    });
}

} // namespace eng
