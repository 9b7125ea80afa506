#pragma once

namespace game {

/// Tells the dialog manager every dialog of the game. Once, before the first is asked for.
void installDialogTable();

} // namespace game
