#include "match3/turn/input/TaskFakeSwap.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/turn/input/SwapAnimation.h"

namespace game {

void TaskFakeSwap::start() {
    Task::start();
    game()->loseCondition()->startTime();
    Log::n("start FakeSwap");
    SoundManager::playSound(MSound::MOVE);

    const auto home = [this] {
        field()->swapFruits(_first, _second);
        finish();
    };
    const auto turnBack = [this, home] {
        field()->swapFruits(_first, _second);
        SwapAnimation back(_second, _first, {home, this});
        back.affectElementsAround = false;
        back.start();
    };
    SwapAnimation(_first, _second, {turnBack, this}).start();
}

} // namespace game
