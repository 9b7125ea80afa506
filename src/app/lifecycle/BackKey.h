#pragma once

namespace game {

/// The back key, Escape on a keyboard. Until this is installed it ends the application.
struct BackKey {
    /// From now on the key closes what is open, one step at a time, and the menu key is swallowed.
    static void install();
};

} // namespace game
