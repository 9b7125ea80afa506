#pragma once

namespace game {

class FruitGame;

/// Queues the tasks that take turns for as long as the level lasts: the checks, the wait for the player, and the moves
/// of those obstacles and creatures that this level can have.
void queueTurnCycle(FruitGame& game);

} // namespace game
