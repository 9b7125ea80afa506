#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// Changes of the `user` of a save.
struct UserMerge {
    /// Takes over the fields of the reply's `user` that a server may set. Most count only when they are true-valued, so
    /// a `life` of 0 never lowers the lives.
    static void merge(const Value& reply, const Value& save);

    /// Of the current player.
    static void setCountry(const std::string& country);
    /// A negative count spends. Coins stop at 0, and never wrap.
    static void addCoins(Value user, double count);
    /// Who never paid becomes a new payer. With `alsoModel`, so does the current player.
    static void markPayer(Value user, bool alsoModel);
};

} // namespace game
