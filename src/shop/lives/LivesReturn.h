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
///
/// A login only leaves a lost level: whoever plays then may not have come as far.
struct LivesReturn {
    enum class Finish { Closed, GotLives };

    static void reciprocation(const DialogRequest& opener, Finish finish);
    /// Does nothing when no lost level lies behind.
    static void leaveLostLevel(const DialogRequest& opener);
};

} // namespace game
