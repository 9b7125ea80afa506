#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

#include <string>

namespace game {

/// What the player has bought, won and been given while a request was on its way. A request keeps one of these, because
/// its reply tells of the save as the server knew it before.
class Meanwhile {
public:
    /// For a request of the current account, once its save is ready to go along.
    Meanwhile();

    /// The reply as it would be had the server known of all that.
    Value addedTo(const Value& reply) const;

private:
    std::string _account;
    Value _sent; ///< its save at the request
};

} // namespace game
