#include "match3/turn/BoosterChoice.h"

#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "engine/time/Clock.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelScreen.h"
#include "match3/host/LevelStats.h"
#include "match3/host/LevelTutorial.h"
#if __has_include("match3/specials/boosters/Boosters.h")
#include "match3/specials/boosters/Boosters.h"
#else
#include "match3/turn/Task.h"
namespace game::Boosters {
/// None for an id that is no booster of the board.
inline Ref<Task> makeTask(int) { return nullptr; }
/// Whether the board's input state is that booster's.
inline bool isAiming(int) { return false; }
/// Ends the cursor and icon animations of that booster's presenter, and cancels it.
inline void cancelPresenter(int) {}
}
#endif
#include "match3/turn/FruitGame.h"
#include "match3/turn/LevelState.h"
#include "match3/turn/TaskManager.h"

namespace game {

namespace {

constexpr const char* LOG_CH = "[FruitGame]";
constexpr int BOOSTER_PRIORITY_STEP = 10;
constexpr double REFRESH_DELAY_MS = 250;

} // namespace

void BoosterChoice::onUseBooster(Event& event) {
    const int id = *event.dataAs<int>();
    const bool withdraws = Boosters::isAiming(id);
    Log::add(LOG_CH, concat("onUseBooster() boosterId = ", id, ", isCurrentBooster(boosterId) = ", withdraws));
    if (isApplied())
        return;
    if (withdraws) {
        cancel(id);
        _current = NO_BOOSTER;
        _game.skipStep();
        return;
    }

    if (_current != NO_BOOSTER)
        cancel(_current);
    _current = id;
    const Ref<Task> task = Boosters::makeTask(id);
    if (!task)
        return;
    if (levelHost().tutorial->isFreeBooster(id))
        _free = id;
    _game.panel()->destroyBoosterGlow();
    _game.taskManager()->addUrgentTask(task, _game.taskManager()->maxPriority() + BOOSTER_PRIORITY_STEP);
    _game.skipStep();
}

void BoosterChoice::onNotApplyBooster() {
    if (isApplied())
        return;
    if (_current != NO_BOOSTER)
        cancel(std::exchange(_current, NO_BOOSTER));
    _game.skipStep();
}

void BoosterChoice::cancel(int boosterId) {
    if (isApplied())
        return;
    const int id = boosterId == NO_BOOSTER ? _current : boosterId;
    if (id == _free)
        _free = BOOSTER_NONE;
    Boosters::cancelPresenter(id);
    _game.skipStep();
    _game.panel()->updateBoosters();
    _game.panel()->setWantUseBoosterID(NO_BOOSTER);
}

bool BoosterChoice::isApplied() const {
    const Task* task = _game.taskManager()->currentTask();
    return task && task->role() == Task::Role::Booster && !task->canTerminate();
}

void BoosterChoice::onBoosterUsed(Event& event) {
    const int id = *event.dataAs<int>();
    Log::i("[FruitGame]::onBoosterUsed", "Booster ID", id);
    // Forgotten from here on, or the next dialog would cancel it and end whatever task runs then.
    _current = NO_BOOSTER;
    _game.panel()->setWantUseBoosterID(NO_BOOSTER);
    if (id == _free) {
        Log::add(LOG_CH, "Tutorial Booster Never Counts", id);
        _free = BOOSTER_NONE;
        _game.panel()->updateBoosters();
        return;
    }

    Log::add(LOG_CH, "Subtract Used Booster", id);
    levelHost().player->addToBooster(id, -1);
    levelHost().stats->boosterUsed(id);
    const auto refresh = [this, id] {
        _game.panel()->updateBoosters(id);
        levelHost().stats->resourceSpent(LevelStats::FROM_SCREEN_GAME, concat("booster_", id), 1);
    };
    after(REFRESH_DELAY_MS, refresh, levelOwner());
}

} // namespace game
