#include "match3/elements/doors/TaskOpenDoors.h"

#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/elements/doors/DoorButton.h"
#include "match3/play/TaskManager.h"

namespace game {

void TaskOpenDoors::start() {
    Task::start();
    if (!_button.slot())
        return finish();
    SoundManager::playSound(MSound::DOOR_OPEN);
    _button.activateDoors({[this] { onDoorsOpened(); }, this});
}

void TaskOpenDoors::onDoorsOpened() {
    if (!isRun() || std::exchange(_opened, true))
        return;
    _button.setActive(false);
    if (_button.isSwitcher()) {
        _button.checkToDestroy();
        finish();
    } else {
        _button.checkToDestroy({[this] { removeButton(); }, this});
    }
}

/// A button that has vanished must not go on blocking its cell, even when that was covered or shut off meanwhile.
void TaskOpenDoors::removeButton() {
    if (!isRun())
        return;
    if (_button.isInClosedArea())
        field()->delFruit(&_button);
    else
        taskManager()->addTask(make<TaskRemoveOne>(&_button), priority() + 2);
    taskManager()->addTask(make<TaskFall>(), priority() + 1);
    finish();
}

} // namespace game
