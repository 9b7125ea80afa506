#pragma once

#include "engine/services/Billing.h"

#include <set>

namespace eng {

class ServiceScript;

/// The store of a desktop. Like a real one it remembers: what was bought in this run is owned until it is consumed,
/// beside what the script lists as owned.
class ScriptedBilling : public Billing {
public:
    explicit ScriptedBilling(ServiceScript& script) : _script(script) {}

    bool available() override;
    Promise<std::vector<Product>> details(const std::vector<std::string>& ids) override;
    Promise<Purchase> purchase(const std::string& id, const std::string& payload) override;
    Promise<> consume(const std::string& token) override;
    Promise<std::vector<Purchase>> owned() override;

private:
    ServiceScript& _script;
    bool _busy = false;
    std::vector<Purchase> _bought;
    std::set<std::string> _consumedTokens;
};

} // namespace eng
