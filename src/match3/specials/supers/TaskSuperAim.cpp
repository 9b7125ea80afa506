#include "match3/specials/supers/TaskSuperAim.h"

#include "match3/board/FruitField.h"
#include "match3/elements/pieces/FruitSuper.h"
#include "match3/turn/GameScreenEvent.h"
#include "match3/turn/TaskManager.h"
#include "match3/turn/fall/TaskFall.h"
#include "match3/turn/input/FieldStateDisable.h"
#include "match3/turn/removal/TaskRemoveOne.h"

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
