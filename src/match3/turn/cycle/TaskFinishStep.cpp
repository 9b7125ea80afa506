#include "match3/turn/cycle/TaskFinishStep.h"

#include "match3/board/FruitField.h"
#include "match3/play/PlayedLevel.h"

namespace game {

void TaskFinishStep::start() {
    Task::start();
    if (game()->wasSwap && field()->lastSwapByBoosterID != BOOSTER_TORNADO)
        endTurn();
    field()->lastSwapByBoosterID = NO_BOOSTER;
    for (Fruit* fruit : field()->getAllFruits())
        fruit->cycleDone();
    finish();
}

void TaskFinishStep::endTurn() {
    PlayedLevel& level = *game();
    for (Fruit* fruit : field()->getAllFruits()) {
        fruit->stepDone();
        if (level.isBossGame())
            fruit->setLifeSteps(fruit->lifeSteps() + 1);
    }
    if (level.isBossGame())
        level.stepsBossNoDamage = std::exchange(level.damageToBossByStep, 0) > 0 ? 0 : level.stepsBossNoDamage + 1;
    level.currentPlaySoundLine.clear();
}

void TaskFinishStep::stop() {
    Task::stop();
    game()->wasSwap = false;
}

} // namespace game
