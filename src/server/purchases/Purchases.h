#pragma once

#include "server/purchases/Goods.h"

#include <string>

namespace game {

/// What the player has bought in the store. The `user` of a save names each purchase that it contains, by its order, in
/// `purchases`, and a server tells those that were made on the player's other devices. So a save that replaces this one
/// takes nothing back, and nothing is given twice.
///
/// A request keeps one of these: its reply tells of the save as the server knew it before.
class Purchases {
public:
    /// Whether that account's save contains it.
    static bool contain(const std::string& account, const std::string& order);
    /// Notes there that it does.
    static void note(const std::string& account, const std::string& order, const Goods& goods);

    /// For a request of the current account, once its save is ready to go along.
    Purchases();

    /// The reply as it would be had the server known of all of them.
    Value addedTo(const Value& reply) const;

private:
    std::string _account;
    Value _sent; ///< its save at the request
};

} // namespace game
