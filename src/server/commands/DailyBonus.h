#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"

namespace game {

/// The server only notes that a day's prize is taken; the device grants it, on the reply. So that a reply which never
/// arrives costs no prize, the save holds a claim to it from the request until the grant.
struct DailyBonus {
    /// After a login, with its reply: grants what was claimed, if the server has noted that.
    static void settleClaim(const Value& login);
};

} // namespace game
