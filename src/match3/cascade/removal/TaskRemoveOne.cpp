/*
 * Carries one hit through a cell: its covers first, then the element's damage and, if that kills
 * it, the ice, the neighbours, the element's own effects and its flight away. Hits on neighbours
 * that die are queued as new removals instead of being run in place, so a chain unfolds through
 * the task manager. Cell and element are fixed at construction, but the element may have lost its
 * slot by the time the task starts, and removeFruit checks for that.
 */
#include "match3/cascade/removal/TaskRemoveOne.h"

#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/cascade/LateTasks.h"
#include "match3/cascade/removal/TaskExplosion.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskDelay.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"

#include <algorithm>

namespace game {

namespace {

/// Blue and green supers wait for the player's aim instead of dying at a hit.
bool isAimedSuper(const Fruit& fruit) {
    return isOneOf(fruit.fruitType(), FRUIT_BLUE_S, FRUIT_GREEN_S);
}

} // namespace

TaskRemoveOne::TaskRemoveOne(Cell* cell, Shape shape, int initiatorType, int boosterId, Fruit* initiator)
    : _cell(cell), _fruit(cell ? cell->fruit() : nullptr), _shape(shape), _hit{initiatorType, boosterId, initiator} {
    announce();
}

TaskRemoveOne::TaskRemoveOne(Fruit* fruit, Shape shape, int initiatorType, int boosterId, Fruit* initiator)
    : _cell(fruit ? fruit->cell() : nullptr), _fruit(fruit), _shape(shape), _hit{initiatorType, boosterId, initiator} {
    announce();
}

void TaskRemoveOne::announce() {
    if (!_fruit)
        return;
    game()->victoryCondition()->countCombinationItems(_fruit->fruitType(), _shape);
    for (TaskExplosion* effect : _fruit->getRemoveTasks())
        effect->onTargeted();
}

void TaskRemoveOne::start() {
    Task::start();
    // The order matters: passesCovers uses the cell and burns its covers, so it may run only after
    // the cell is known to exist and to be reachable.
    if (canReachCell() && passesCovers())
        removeFruit();
    finish();
}

bool TaskRemoveOne::canReachCell() const {
    return _cell && (game()->isGameWin() || !field()->isCloseDoorsArea(_cell->slot()));
}

/// A full basket, a ball that has arrived, a spent button or super gets only this one removal, so it takes all its
/// covers along.
bool TaskRemoveOne::passesCovers() {
    // This is read before the hit does any damage, so it holds only for an element that already
    // wanted to die and still sits on the cell.
    const bool isLeaving = _fruit && _fruit->cell() == _cell && _fruit->wantDie() && !_cell->isStorage();
    // An ordinary hit makes one call, and false ends it with the element untouched. For a leaving
    // element the call is repeated until the cell lets the hit through.
    while (!_cell->burnAtCell(_hit))
        if (!isLeaving)
            return false;
    return true;
}

bool TaskRemoveOne::mayDelete() const {
    return _fruit && (!_hit.byExplosion() || _fruit->canBurnByExplosion(_hit.initiatorType));
}

bool TaskRemoveOne::isParkedSuper() const {
    return isAimedSuper(*_fruit) && game()->lateTasks()->isIn(_fruit);
}

void TaskRemoveOne::removeFruit() {
    if (!_fruit)
        return;
    if (!_fruit->slot()) {
        // Another hit was quicker, but the goals still expect this piece of the combination.
        if (game()->isDominoLevel() && _shape != Shape::None && isCombinationType(_fruit->fruitType()))
            game()->victoryCondition()->isCondition(_fruit->fruitType(), 0, _shape);
        return;
    }

    // The damage decides whether the element wants to die, so wantDie is read only afterwards.
    _fruit->damage(_hit);
    if (!_fruit->wantDie()) {
        // A blue or green super held in the late tasks survives the hit but still passes it on to
        // its neighbours.
        if (isParkedSuper())
            burnNeighbors();
        return;
    }
    if (_fruit->isBurnIceCell())
        _cell->burnIceAtCell();
    if (!isParkedSuper() && _fruit->canBurn())
        burnNeighbors();
    // The effects take their position from the element's slot, so they are queued before the
    // element is sent away.
    activateRemovers();
    _fruit->playMatch3();
    flyOut(_fruit, _shape, _hit.boosterId);
}

void TaskRemoveOne::burnNeighbors() {
    // Straight neighbours come up in both passes. This list keeps a dying one from being queued
    // twice.
    std::vector<const Fruit*> queued;
    const Slot origin = _fruit->slot();
    for (const bool orthogonal : {false, true})
        for (Fruit* neighbor : field()->getNearElements(origin, orthogonal))
            burnNeighbor(*neighbor, orthogonal, queued);
}

void TaskRemoveOne::burnNeighbor(Fruit& neighbor, bool orthogonal, std::vector<const Fruit*>& queued) {
    const FruitField& board = *field();
    const Slot origin = _fruit->slot();
    const Slot slot = neighbor.slot();
    Cell* cell = neighbor.cell();
    if (!cell)
        return;

    // Under a plain hit a shield takes the blow instead of the element. It does so only in the
    // straight pass, and only if both cells are inside the closed area or both outside it. Other
    // hits go on to the element itself.
    if (cell->isShielded() && _hit.isPlain()) {
        if (orthogonal && board.isCloseDoorsArea(origin) == board.isCloseDoorsArea(slot))
            cell->burnNear();
        return;
    }
    if ((_hit.byBooster() && !neighbor.canSplashByBoosters()) || isAimedSuper(neighbor))
        return;

    // On a board with doors the hit needs a passage between the two cells and a neighbour outside
    // the closed area.
    if (!board.hasDoors() || (board.canSwapThroughDoor(slot, origin) && !board.isCloseDoorsArea(slot)))
        neighbor.burnNear({_fruit->fruitType(), orthogonal, _hit.initiatorType, _hit.boosterId, origin});
    if (neighbor.wantDie() && std::find(queued.begin(), queued.end(), &neighbor) == queued.end()) {
        queued.push_back(&neighbor);
        taskManager()->addTask(make<TaskRemoveOne>(&neighbor), taskManager()->maxPriority());
    }
    // A ball gets a removal whether or not it wants to die, at the priority of this one.
    if (neighbor.fruitType() == BALL)
        taskManager()->addTask(make<TaskRemoveOne>(&neighbor), priority());
}

/// Urgent and one above this removal: a special piece explodes before the rest of its match is removed.
void TaskRemoveOne::activateRemovers() {
    _fruit->explosionFunction();
    // The list is copied after explosionFunction has run, so the loop walks a fixed set while
    // tasks are being queued.
    const std::vector<Ref<TaskExplosion>> effects = _fruit->getRemoveTasks();
    if (!effects.empty() && !_fruit->slot()) {
        Log::e("TaskRemoveOne:activateRemovers(): no fruitPos! fruitType:", _fruit->fruitType(), _hit.initiatorType,
               shapeName(_shape), _hit.boosterId);
        return;
    }
    for (const Ref<TaskExplosion>& effect : effects) {
        effect->setPos(_fruit->slot());
        effect->setInitiatorType(_fruit->fruitType());
        taskManager()->addUrgentTask(effect, priority() + 1);
        // Urgent tasks of equal priority run from the last to the first, so the pause is added
        // after the effect in order to run before it. A removal of priority 5 queues both at 6.
        if (effect->leadInMs() > 0)
            taskManager()->addUrgentTask(make<TaskDelay>(effect->leadInMs()), priority() + 1);
    }
}

} // namespace game
