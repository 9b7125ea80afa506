// What the level does while a dialog or a lesson lies over it.

#include "match3/turn/FruitGame.h"

#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelTutorial.h"
#include "match3/screen/LevelScreen.h"
#include "rules/LevelParams.h"

namespace game {

namespace {

bool isStillToBeWon(const LevelParams& level) {
    const LevelPlayer& player = *levelHost().player;
    return level.isMineLevel() ? player.getLevelStars(level.id()) == 0 : level.id() == player.mirelLevel();
}

} // namespace

void FruitGame::checkHelper() {
    try {
        LevelTutorial& tutorial = *levelHost().tutorial;
        if (isStillToBeWon(*_params)) {
            if (tutorial.hasInstance())
                tutorial.destroyHelper(true);
            tutorial.learnGame(*_field, *_params);
        }
    } catch (const std::exception& error) {
        Log::e("ERROR INIT HELPER", error, stackTrace());
    }
    hasTutorLaunchedIfNeed = true;
}

void FruitGame::stopTimer() {
    holdClock(ClockHold::Dialog, true);
}

void FruitGame::onShowPopup() {
    stopTimer();
    if (_screen->boosters().wantUseBoosterID() != NO_BOOSTER)
        cancelBooster(_screen->boosters().wantUseBoosterID());
    stop();
}

void FruitGame::onHidePopup() {
    if (!_isGameLose)
        resume();
}

void FruitGame::startTimer() {
    holdClock(ClockHold::Dialog, false);
}

} // namespace game
