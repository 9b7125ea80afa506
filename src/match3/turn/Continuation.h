#pragma once

#include "core/GameConstants.h"

namespace game {

class FruitGame;

/// The two answers to the offer to go on with a level that is about to be lost. Whoever asks the player (a dialog, the
/// robot) takes the price, and calls one of them.
namespace Continuation {

struct Gift {
    int moves = 0;     ///< on a level that counts moves
    int seconds = 0;   ///< on one against the clock; never beyond the level's own limit
    int bombSteps = 0; ///< for every bomb on the board
};

inline constexpr Gift FOR_COINS{GameConstants::ADD_MOVES_ON_LEVEL, GameConstants::ADD_TIME_ON_LEVEL,
                                GameConstants::ADD_BOMB_LEVEL};
/// Also for a first login. Bombs get as much as for coins.
inline constexpr Gift FROM_FRIEND{GameConstants::ADD_MOVES_ON_LEVEL_FRIEND, GameConstants::ADD_TIME_ON_LEVEL_FRIEND,
                                  GameConstants::ADD_BOMB_LEVEL};
inline constexpr Gift FOR_VIDEO{GameConstants::ADD_MOVES_ON_LEVEL_VIDEO, GameConstants::ADD_TIME_ON_LEVEL_VIDEO,
                                GameConstants::ADD_BOMB_LEVEL_VIDEO};

/// The turn goes on at once, the clock when the last dialog has closed.
void goOn(FruitGame& game, Gift gift);
/// Loses the level, once, which opens the loss dialog. Against a boss the bombs that have run out explode first.
void giveUp(FruitGame& game);

} // namespace Continuation
} // namespace game
