#pragma once

#include "core/Prelude.h"
#include "engine/base/Object.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// Coins for real money: a pack of "coins_packs", or the first-purchase offer of a reply.
struct CoinPack : Object {
    explicit CoinPack(const Value& entry);

    std::string id; ///< the store's product is "coins_pack_" + id
    int count;
    int bonus;        ///< coins on top of `count`
    double price;     ///< the list price, until the coin dialog has put the store's here
    std::string mode; ///< to whom it is offered: see User::modePayer
    bool popular;
    bool best;

    // A pack of a coin sale.
    bool action;
    bool big_pack;
    int time_left; ///< seconds; 0 without a limit

    // The first-purchase offer.
    std::string item_id;  ///< the store's product is "coins_sale_pack_" + item_id
    std::string auto_id_; ///< its purchase is noted as the item COINS_SALE_ID + this number
    double old_price;     ///< 0 without one
};

} // namespace game
