#include "match3/turn/input/TaskSwap.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/turn/input/SwapAnimation.h"

namespace game {

void TaskSwap::start() {
    Task::start();
    const auto exchange = [this] {
        field()->swapFruits(_first, _second);
        GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::DO_MOVE);
        PlayedLevel::instance()->wasSwap = true;
        finish();
    };
    // A swap that the tornado makes in a tutorial has been seen already, and is no move.
    if (field()->lastSwapByBoosterID == BOOSTER_TORNADO && levelHost().tutorial->onScreen()) {
        exchange();
        return;
    }
    SoundManager::playSound(MSound::MOVE);
    game()->loseCondition()->stepDone();
    SwapAnimation(_first, _second, {exchange, this}).start();
}

} // namespace game
