#pragma once

#include "ui/dialogs/DialogRequest.h"

namespace game {

/// What follows the lives dialog. That depends on who opened it:
///
///     opener                      with new lives          without
///     a start dialog, boss loss   it comes back           it comes back
///     no moves                    it comes back           the level is left
///     loss                        the level is replayed   the level is left
///     none                        nothing                 perhaps a building is offered
struct LivesReturn {
    enum class Finish { Closed, GotLives };

    static void reciprocation(const DialogRequest& opener, Finish finish);
    /// Whether a lost level lies behind, on which the player could do nothing without that step.
    static bool isOverLostLevel(const DialogRequest& opener);
};

} // namespace game
