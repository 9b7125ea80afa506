#include "robot/journey/Watch.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "core/log/Log.h"
#include "engine/base/Error.h"
#include "engine/time/App.h"
#include "engine/time/Clock.h"
#include "kit/Gestures.h"
#include "match3/play/TaskManager.h"
#include "match3/turn/FruitGame.h"
#include "state/ScreenState.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/BackLoading.h"
#include "ui/root/Root3d.h"

#include <algorithm>
#include <sys/resource.h>

namespace game {
namespace {

/// The board writes these into the error log in the ordinary course of a game.
constexpr std::string_view ROUTINE[] = {
    "Boss Remove task",
    "TaskDeleteFruit Remove task",
    "TaskRemoveSuperBlue. element already removed",
    "[TaskSuperFruitGreenWaitClick]::onTouchCell",
    "в не существующей клетке",          // a blast over a hole
    "Добавление колбы в занятую ячейку", // the winner bonus has picked a covered cell
};

bool isRoutine(const std::string& line) {
    return std::ranges::any_of(ROUTINE, [&](std::string_view words) { return line.find(words) != line.npos; });
}

const TaskManager* tasks() {
    return FruitGame::instance() ? FruitGame::instance()->taskManager() : nullptr;
}

} // namespace

void Watch::made() {
    Log::setErrorLog([this](Printables words) {
        if (const std::string line = joined(words); !isRoutine(line))
            ++errors[line];
    });
    app().onUncaught([this](Uncaught& error) { ++errors["uncaught: " + error.message]; }, this);
    // A break is no hang.
    app().on(App::ACTIVATE, this, [this] { startOver(); });
    EventManager::add(GameEvent::GAME_START_LEVEL, this, [this] { ++games; });
}

Watch::~Watch() {
    Log::setErrorLog({});
}

std::string Watch::scene() const {
    if (DialogManager::isDialogs())
        return DialogManager::currentDialogClass().toString();
    if (screenState().isGame())
        return tutorialState().onScreen ? "lesson" : "level";
    return screenState().isNoScreen() ? "start" : "map";
}

bool Watch::look() {
    const Task* task = tasks() ? tasks()->currentTask() : nullptr;
    const std::string state = concat(scene(), " ", task ? task->id() : 0);
    if (std::exchange(_state, state) != state)
        _changedAtMs = nowMs();
    return std::exchange(_scene, scene()) != scene();
}

bool Watch::isStuck() const {
    return nowMs() - _changedAtMs > STUCK_MS;
}

void Watch::startOver() {
    _changedAtMs = nowMs();
}

int Watch::errorCount() const {
    int count = 0;
    for (const auto& [line, times] : errors)
        count += times;
    return count;
}

std::string Watch::summary() const {
    std::string text = concat("screen ", screenState().screen, screenState().changingScreen ? ", changing" : "",
                              Root3d::instance().touchable() ? "" : ", locked",
                              BackLoading::checkBackLoading() ? ", spinner" : "", "; showing ", scene(), "; queued:");
    for (const DialogId id : DialogManager::rows())
        if (DialogManager::isQueued(id))
            text += " " + id.toString();
    return text;
}

std::string Watch::describe() const {
    return kit::describeTree() + "\n" + summary() + (tasks() ? "\n" + tasks()->toString() : "");
}

double peakMegabytes() {
    rusage usage{};
    getrusage(RUSAGE_SELF, &usage);
    return static_cast<double>(usage.ru_maxrss) / 1024;
}

} // namespace game
