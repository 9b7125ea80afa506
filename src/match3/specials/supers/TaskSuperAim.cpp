#include "match3/specials/supers/TaskSuperAim.h"

#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/GameScreenEvent.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/FieldStateDisable.h"
#include "match3/specials/supers/FruitSuper.h"

namespace game {

void TaskSuperAim::start() {
    Task::start();
    setCanTerminate(true);
    _super->setWantDie();
}

void TaskSuperAim::stop() {
    Task::stop();
    field()->setState(make<FieldStateDisable>());
}

void TaskSuperAim::askPlayer(const Ref<FieldState>& state) {
    field()->setState(state);
    GameScreenEvent::send(*field()->dispatcher(), GameScreenEvent::FIN_DO_STEP);
}

void TaskSuperAim::queueSuperRemoval() {
    taskManager()->addTask(make<TaskRemoveOne>(_super), priority() + 1);
    taskManager()->addTask(make<TaskFall>(), priority());
}

void TaskSuperAim::endAim() {
    _super->deactivateSuper();
    finish();
}

} // namespace game
