#pragma once

#include "server/purchases/Goods.h"

#include <string>

namespace game {

/// The purchases that are credited to the current network from the moment this is made. A request keeps one: its reply
/// tells of the save as the server knew it before, and would take back what the player has just paid for.
class RecentPurchases {
public:
    static void note(const std::string& network, Goods goods);

    RecentPurchases();

    /// The reply, or its JSON, as it would be had the server known of them.
    Value addedTo(const Value& reply) const;
    std::string addedTo(const std::string& json) const;

private:
    std::string _network;
    size_t _known; ///< how many purchases this run had seen before
};

} // namespace game
