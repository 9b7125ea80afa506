#include "match3/turn/input/TaskSwap.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/animations/SwapAnimation.h"
#include "match3/board/FruitField.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/GameScreenEvent.h"
#include "match3/turn/cycle/TaskFinishStep.h"
#include "match3/turn/limits/LoseCondition.h"

namespace game {

void TaskSwap::start() {
    Task::start();
    SoundManager::playSound(MSound::MOVE);
    game()->loseCondition()->stepDone();
    const auto exchange = [this] {
        field()->swapFruits(_first, _second);
        GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::DO_MOVE);
        TaskFinishStep::setWasSwap(true);
        finish();
    };
    SwapAnimation(_first, _second, {exchange, this}).start();
}

} // namespace game
