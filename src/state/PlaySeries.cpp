#include "state/PlaySeries.h"

#include "engine/base/RunState.h"

namespace game {

void PlaySeries::countWin() {
    ++seriesWins;
    seriesExit = 0;
}

void PlaySeries::countLoss(int level) {
    ++seriesLoss;
    seriesWins = 0;
    seriesExit = 0;
    seriesLoss1Game = numberLossGame == 0 || numberLossGame == level ? seriesLoss1Game + 1 : 1;
    numberLossGame = level;
}

PlaySeries& playSeries() {
    return eng::runState<PlaySeries>();
}

} // namespace game
