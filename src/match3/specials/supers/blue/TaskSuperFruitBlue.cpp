/*
 * Runs a blue super from aiming to impact. Picks come from the player through
 * FieldStateSuperBlueWait, or from chance once the level is won, and both ways end in a delayed
 * activate(). That queues the hits, a pause and the removal of the super above this task's own
 * priority. The picks and their marks survive stop(), so a later start() carries on from them.
 */
#include "match3/specials/supers/blue/TaskSuperFruitBlue.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "core/util/Utils.h"
#include "engine/tween/Scheduler.h"
#include "match3/board/FruitField.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/specials/supers/FruitSuper.h"
#include "match3/specials/supers/SuperEffects.h"
#include "match3/specials/supers/SuperElementEvent.h"
#include "match3/specials/supers/blue/FieldStateSuperBlueWait.h"
#include "match3/specials/supers/blue/TaskRemoveSuperBlue.h"

#include <algorithm>

namespace game {

namespace {

// The hits do not wait for their meteors to land, so this pause stands in for the falls.
constexpr double LANDING_PAUSE_MS = 1500;

bool waitsToAim(const Fruit* fruit) {
    const auto* super = dynamic_cast<const FruitSuper*>(fruit);
    return super && super->wantDiePost();
}

} // namespace

TaskSuperFruitBlue::TaskSuperFruitBlue(Slot pos, FruitSuper* super) : TaskSuperAim(pos, super) {
    Log::i("[TaskSuperFruitBlue]::TaskSuperFruitBlue - ", pos, super);
}

void TaskSuperFruitBlue::start() {
    TaskSuperAim::start();
    if (!_pos) {
        Log::e("TaskSuperFruitBlue: не задана позиция");
        finish();
    } else if (game()->isGameWin()) {
        // Picks kept from before a pause count here too, so chance just fills up what is missing.
        pickAtRandom();
        activateSoon();
    } else if (wantsMore()) {
        // After a pause with two picks made, the player is asked for the third alone; with all
        // three made, wantsMore() is false and the activation is scheduled again.
        const auto state = make<FieldStateSuperBlueWait>();
        state->on(SuperElementEvent::BLUE_TOUCH_CELL, this, &TaskSuperFruitBlue::onTouchCell);
        askPlayer(state);
    } else {
        activateSoon();
    }
}

/// A stopped task may not be the current one any more, so the activation waits for its next start.
void TaskSuperFruitBlue::stop() {
    if (_activation)
        scheduler().remove(std::exchange(_activation, nullptr));
    TaskSuperAim::stop();
}

void TaskSuperFruitBlue::destroy() {
    // The marks stay up through a pause and are taken down here.
    for (const Ref<BlueSelect>& mark : std::exchange(_marks, {}))
        mark->dispose();
}

bool TaskSuperFruitBlue::canPick(Slot slot) const {
    // The limit, the cell's own rule, no cell twice, and no super that still has wantDiePost()
    // set.
    return _picked.size() < COUNT && FieldStateSuperBlueWait::canInteract(slot) &&
           std::find(_picked.begin(), _picked.end(), slot) == _picked.end() && !waitsToAim(field()->getFruitAt(slot));
}

bool TaskSuperFruitBlue::wantsMore() const {
    // Goes false at the third pick, or earlier when no cell on the board qualifies, which keeps
    // the player from being stuck.
    return std::any_of(ALL_SLOTS.begin(), ALL_SLOTS.end(), [this](Slot slot) { return canPick(slot); });
}

void TaskSuperFruitBlue::onTouchCell(SuperElementEvent& event) {
    // Also turns away taps that arrive between the third pick and the activation, so that is not
    // scheduled twice.
    if (!canPick(event.cellIndex))
        return;
    pick(event.cellIndex);
    if (!wantsMore())
        activateSoon();
}

void TaskSuperFruitBlue::pick(Slot slot) {
    _picked.push_back(slot);
    _marks.push_back(make<BlueSelect>());
    SuperEffects::show(_marks.back(), slot.center());
    // The last of three picks is silent here, because activate() plays the same sound a moment
    // later.
    if (_picked.size() < COUNT)
        SoundManager::playSound(MSound::USE_BLUE_1);
}

/// Chance leaves obstacles alone: it takes fog, and what can match.
void TaskSuperFruitBlue::pickAtRandom() {
    std::vector<Cell*> cells = field()->getAllCells();
    Utils::shuffleArray(cells);
    // Once three are picked canPick() refuses the rest, so the loop needs no break.
    for (const Cell* cell : cells) {
        const Fruit* fruit = cell->fruit();
        if (canPick(cell->slot()) && (!fruit || (fruit->canMatch() && !fruit->wantDie()))) {
            pick(cell->slot());
            SoundManager::playSound(MSound::USE_BLUE_1);
        }
    }
}

void TaskSuperFruitBlue::activateSoon() {
    _activation = call(
        ACTIVATE_DELAY, [this] { activate(); }, this);
}

void TaskSuperFruitBlue::activate() {
    for (const Slot slot : _picked)
        taskManager()->addTask(make<TaskRemoveSuperBlue>(field()->getCellAt(slot), Shape::None, FRUIT_BLUE_S),
                               priority() + 1);
    // With no pick there is no meteor to wait for, and the super is removed straight away.
    if (!_picked.empty())
        taskManager()->addTask(make<TaskDelay>(LANDING_PAUSE_MS), priority() + 1);
    queueSuperRemoval();
    SoundManager::playSound(MSound::USE_BLUE_1);
    endAim();
}

} // namespace game
