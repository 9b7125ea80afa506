#pragma once

namespace game {

/// How the player has fared since the application started. The map reads it to choose the moment for its prompts.
struct PlaySeries {
    int seriesWins = 0;       ///< in a row
    int seriesLoss = 0;       ///< all losses; not even a win resets it
    int seriesLoss1Game = 0;  ///< losses in a row of one level
    int numberLossGame = 0;   ///< that level
    int seriesExit = 0;       ///< levels left since the last result
    int stepsLeftWhenWin = 0; ///< moves or seconds, when the last winner bonus began

    void countWin();
    void countLoss(int level);
};

PlaySeries& playSeries();

} // namespace game
