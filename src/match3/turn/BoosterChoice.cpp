/*
 * Follows a booster from the press on its button until it is used or withdrawn. Choosing one
 * queues its task above all others and ends the player's wait so that it can begin; cancelling
 * removes a queued task or ends the running aim. Once the running booster task can no longer be
 * terminated, the choice is fixed and further presses are ignored. Only a use that is reported
 * back lowers the player's stock, and a tutorial booster is exempt.
 */
#include "match3/turn/BoosterChoice.h"

#include "core/log/Log.h"
#include "core/util/Printable.h"
#include "engine/time/Clock.h"
#include "match3/board/FruitField.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/host/LevelStats.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/LevelState.h"
#include "match3/play/TaskManager.h"
#include "match3/screen/LevelScreen.h"
#include "match3/specials/boosters/FieldStateBooster.h"
#include "match3/specials/boosters/TaskBoosterBase.h"
#include "match3/turn/FruitGame.h"

namespace game {

namespace {

constexpr int BOOSTER_PRIORITY_STEP = 10;
constexpr double REFRESH_DELAY_MS = 250;

} // namespace

void BoosterChoice::onUseBooster(Event& event) {
    const int id = *event.dataAs<int>();
    // This asks whether the field is aiming with this booster right now. One that is chosen but
    // still queued does not count, so pressing it again cancels it and queues it anew.
    const bool withdraws = isCurrentBooster(id);
    Log::add("[FruitGame]", concat("onUseBooster() boosterId = ", id, ", isCurrentBooster(boosterId) = ", withdraws));
    if (isApplied())
        return;
    if (withdraws) {
        cancel(id);
        _current = NO_BOOSTER;
        skipWaitOrAim();
        return;
    }

    // The earlier choice has to go first, or its task would stay queued beside the new one.
    if (_current != NO_BOOSTER)
        cancel(_current);
    _current = id;
    const Ref<Task> task = TaskBoosterBase::create(id);
    if (!task)
        return;
    _task = task;
    if (levelHost().tutorial->isFreeBooster(id))
        _free = id;
    _game.panel()->destroyBoosterGlow();
    // With 40 as the highest priority in the queue, the booster gets 50.
    _game.taskManager()->addUrgentTask(task, _game.taskManager()->maxPriority() + BOOSTER_PRIORITY_STEP);
    // The player's wait would otherwise keep the new task from starting.
    skipWaitOrAim();
}

void BoosterChoice::onNotApplyBooster() {
    if (isApplied())
        return;
    // The member is cleared first, so cancel() is given the id and does not have to read it from
    // there.
    if (_current != NO_BOOSTER)
        cancel(std::exchange(_current, NO_BOOSTER));
    skipWaitOrAim();
}

void BoosterChoice::cancel(int boosterId) {
    if (isApplied())
        return;
    const int id = boosterId == NO_BOOSTER ? _current : boosterId;
    // A withdrawn booster loses its free use, so that a later one is not left uncounted by
    // mistake.
    if (id == _free)
        _free = BOOSTER_NONE;
    // One that is still queued behind other work would otherwise begin its aiming after all.
    if (const Task* task = _task.get(); task && task != _game.taskManager()->currentTask())
        _game.taskManager()->removeTask(task);
    skipWaitOrAim();
    _game.panel()->boosters().updateBoosters();
    _game.panel()->boosters().forgetWanted();
}

/// The cycle that follows a cancel may have come to a super's aim, which is not ours to end.
void BoosterChoice::skipWaitOrAim() {
    const Task* task = _game.taskManager()->currentTask();
    if (task && (task->role() == Task::Role::PlayerWait || task->role() == Task::Role::Booster))
        _game.skipStep();
}

bool BoosterChoice::isCurrentBooster(int boosterId) const {
    // In any other state the cast gives null, and no booster is current.
    const auto* state = dynamic_cast<const FieldStateBooster*>(_game.field()->currentState());
    return state && state->boosterId() == boosterId;
}

bool BoosterChoice::isApplied() const {
    const Task* task = _game.taskManager()->currentTask();
    // A booster task that can still be terminated is only aiming; after that its effect is under
    // way.
    return task && task->role() == Task::Role::Booster && !task->canTerminate();
}

void BoosterChoice::onBoosterUsed(Event& event) {
    const int id = *event.dataAs<int>();
    Log::i("[FruitGame]::onBoosterUsed", "Booster ID", id);
    // Forgotten from here on, or the next dialog would cancel it and end whatever task runs then.
    _current = NO_BOOSTER;
    _game.panel()->boosters().forgetWanted();
    // The free use is good for one time: the mark is cleared, and neither the stock nor the
    // statistics change.
    if (id == _free) {
        Log::add("[FruitGame]", "Tutorial Booster Never Counts", id);
        _free = BOOSTER_NONE;
        _game.panel()->boosters().updateBoosters();
        return;
    }

    Log::add("[FruitGame]", "Subtract Used Booster", id);
    levelHost().player->addToBooster(id, -1);
    levelHost().stats->boosterUsed(id);
    const auto refresh = [this, id] {
        _game.panel()->boosters().updateBoosters();
        levelHost().stats->resourceSpent(LevelStats::FROM_SCREEN_GAME, concat("booster_", id), 1);
    };
    // The stock falls at once, while the buttons and the record of the spent resource follow 250
    // milliseconds later.
    after(REFRESH_DELAY_MS, refresh, levelOwner());
}

} // namespace game
