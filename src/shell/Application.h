#pragma once

namespace game {

/// On `displayDispatcher()`: the application has fitted itself to a new size of the screen.
inline constexpr const char* RESIZE_RECALCULATION_COMPLETE = "resize_recalculation_complete";

/// Ends the game at the player's wish: the reminders are scheduled and the saves written.
void closeApplication();

} // namespace game
