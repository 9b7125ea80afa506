#include "match3/specials/supers/red/TaskSuperFruitRed.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/specials/supers/red/SuperRedAnimation.h"

namespace game {

void TaskSuperFruitRed::addTasks() {
    Log::i("#### TaskSuperFruitRed ####");
}

void TaskSuperFruitRed::startAnim() {
    _isDelay = true;
    field()->animationLayer()->add(make<SuperRedAnimation>(_pos, OnComplete([this] { finish(); }, this)));
    SoundManager::playSound(MSound::USE_RED);
}

} // namespace game
