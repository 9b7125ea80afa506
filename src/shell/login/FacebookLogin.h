#pragma once

#include "core/Prelude.h"
#include "engine/formats/Value.h"
#include "engine/time/Promise.h"

namespace game {

/// The login on the device, before the network's adapter takes over.
struct FacebookLogin {
    /// Resolves with the player's own record, which has an `id`. The player may take any time over it.
    static Promise<Value> logIn();
    static void logOut();
};

} // namespace game
