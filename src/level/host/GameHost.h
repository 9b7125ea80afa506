#pragma once

namespace game {

/// Puts the game's own player, saves, shell, analytics and dialogs into `levelHost()`. The tutorial stays as it is.
void installGameHost();

} // namespace game
