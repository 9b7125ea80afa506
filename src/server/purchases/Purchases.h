#pragma once

#include "server/purchases/Goods.h"

#include <string>

namespace game {

/// What the player has bought in the store. The `user` of a save names each purchase that it contains, by its order, in
/// `purchases`, and a server tells those that were made on the player's other devices. So a save that replaces this one
/// takes nothing back, and nothing is given twice.
struct Purchases {
    /// Whether that account's save contains it.
    static bool contain(const std::string& account, const std::string& order);
    /// Notes there that it does.
    static void note(const std::string& account, const std::string& order, const Goods& goods);

    /// Makes a reply to the save `sent` what it would be had the server known of all that `save` contains by now.
    static void addTo(Value reply, const Value& sent, const Value& save);
};

} // namespace game
