#pragma once

#include "engine/time/Promise.h"

#include <string>
#include <vector>

namespace eng {

struct Product {
    std::string id;
    std::string price; ///< as the store shows it
    std::string currency;
};

struct Purchase {
    std::string id; ///< of the product
    std::string token;
    std::string receipt;
    std::string signature;
    std::string order;
    bool test = false;
    std::string payload; ///< the caller's, as it was when this was bought
};

/// The platform's store. Where there is none, everything fails with "Unavailable".
class Billing {
public:
    virtual ~Billing() = default;

    virtual bool available() = 0;
    /// Unknown ids are left out.
    virtual Promise<std::vector<Product>> details(const std::vector<std::string>& ids) = 0;
    /// Fails with "Cancel" when the player cancels, and with "Busy" while another purchase runs.
    virtual Promise<Purchase> purchase(const std::string& id, const std::string& payload) = 0;
    virtual Promise<> consume(const std::string& token) = 0;
    /// The purchases that are not consumed.
    virtual Promise<std::vector<Purchase>> owned() = 0;
};

} // namespace eng
