#include "match3/turn/input/TaskActivatePair.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/fruit/Fruit.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/supers/TaskSuperSuper.h"

namespace game {

void TaskActivatePair::start() {
    Task::start();
    if (_first->isSuperFruit() && _second->isSuperFruit()) {
        for (Fruit* super : {_first, _second}) {
            super->deleteRemoveTasks();
            super->setMatchedSS();
        }
        taskManager()->addTask(make<TaskSuperSuper>(_first, _second), priority() + 1);
        taskManager()->addTask(make<TaskFall>(), priority());
        SoundManager::playSound(MSound::MIX_SUPER);
    }
    finish();
}

} // namespace game
