#pragma once

namespace game {

/// How a level ended. Every code but the first is a loss.
struct Game {
    static constexpr int END_GAME_WIN = 0;
    static constexpr int END_GAME_LOSE_MOVE = 1; ///< a level that counts moves was lost or left
    static constexpr int END_GAME_LOSE_TIME = 2; ///< the same against the clock
};

} // namespace game
