#pragma once

namespace game {

/// Numbers that several screens and rules share.
struct GameConstants {
    // What a lost level is continued with: for coins, through friends, after a video.
    static constexpr int ADD_MOVES_ON_LEVEL = 5;
    static constexpr int ADD_MOVES_ON_LEVEL_FRIEND = 3;
    static constexpr int ADD_MOVES_ON_LEVEL_VIDEO = 3;
    static constexpr int ADD_TIME_ON_LEVEL = 30;
    static constexpr int ADD_TIME_ON_LEVEL_FRIEND = 15;
    static constexpr int ADD_TIME_ON_LEVEL_VIDEO = 15;
    static constexpr int ADD_BOMB_LEVEL = 5;
    static constexpr int ADD_BOMB_LEVEL_VIDEO = 3;

    // Scores on levels with combination goals.
    static constexpr int DOMINO_ONE_BOTTLE_SCORE = 100;      // each piece of a counted combination
    static constexpr int DOMINO_ONE_OTHER_BOTTLE_SCORE = 10; // a piece of a goal's colour, removed in another shape
    static constexpr int DOMINO_BOTTLE_SCORE_WIN = 30;       // a piece removed during the winner bonus
    static constexpr int DOMINO_GUNSHOT_SCORE = 50;

    // The interface.
    static constexpr int COUNT_COINS_FOR_FRIEND = 5;
    static constexpr bool IS_VALENTINE = false;
    static constexpr int HINT_WIDTH = 200;
    static constexpr int UNLOCK_WHEEL_OF_FORTUNE_LEVEL = 1010;
};

} // namespace game
