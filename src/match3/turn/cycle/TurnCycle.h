#pragma once

namespace game {

class PlayedLevel;

/// Queues the tasks that take turns for as long as the level lasts: the checks, the wait for the player, and the moves
/// of those obstacles and creatures that this level can have.
void queueTurnCycle(PlayedLevel& game);

} // namespace game
