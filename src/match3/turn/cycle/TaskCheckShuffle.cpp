#include "match3/turn/cycle/TaskCheckShuffle.h"

#include "match3/cascade/LateTasks.h"
#include "match3/cascade/TaskShuffle.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/search/Suggest.h"
#include "player/catalog/LocationList.h"

namespace game {

namespace {

constexpr double PAUSE_MS = 200;

/// The very first lesson points at cells, so their pieces have to stay where they are.
bool isFirstLesson() {
    return levelHost().player->mirelLevel() == LocationList::FIRST_MIREL_LEVEL && levelHost().tutorial->onScreen();
}

} // namespace

void TaskCheckShuffle::start() {
    Task::start();
    setCanTerminate(true);
    if (!game()->lateTasks()->haveTasks() && Suggest::searchPotentialComboFruits(*field()).empty() &&
        !isFirstLesson()) {
        taskManager()->addTask(make<TaskDelay>(PAUSE_MS), priority() + 1);
        taskManager()->addTask(make<TaskShuffle>(), priority() + 1);
    }
    finish();
}

} // namespace game
