#include "match3/cascade/match/TaskRemove3.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/removal/TaskAddBonusCounterToFruit.h"
#include "match3/cascade/removal/TaskAddFruit.h"
#include "match3/cascade/removal/TaskExplosion.h"
#include "match3/cascade/removal/TaskRemoveOne.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"

#include <algorithm>

namespace game {

namespace {

/// The matches of one turn climb these, and begin again at the first.
constexpr std::array<std::string_view, 4> LINE_SOUNDS = {MSound::UPLINE1, MSound::UPLINE2, MSound::UPLINE3,
                                                         MSound::UPLINE4};

void playLineSound(PlayedLevel& game) {
    const auto last = std::find(LINE_SOUNDS.begin(), LINE_SOUNDS.end(), game.currentPlaySoundLine);
    game.currentPlaySoundLine = last < LINE_SOUNDS.end() - 1 ? last[1] : LINE_SOUNDS.front();
    SoundManager::playSound(game.currentPlaySoundLine);
}

} // namespace

TaskRemove3::TaskRemove3(Combination match) : _match(std::move(match)) {
    for (const Slot slot : _match.cellsCoordinates)
        if (Cell* cell = field()->getCellAt(slot))
            _cells.push_back(cell);
}

void TaskRemove3::start() {
    Task::start();
    play();
}

void TaskRemove3::play() {
    addRemove();
    finish();
}

void TaskRemove3::addRemove() {
    for (Cell* cell : _cells) {
        taskManager()->addTask(make<TaskRemoveOne>(cell, _match.type), priority() + 1);
        if (const Fruit* fruit = cell->fruit(); fruit && !cell->isChained() && !fruit->getRemoveTasks().empty())
            Ref<TaskExplosion>(fruit->getRemoveTasks().front())->onMatched(cell->slot());
    }
    for (const Slot slot : _match.adjacentCellsCoordinates())
        if (Cell* cell = field()->getCellAt(slot); cell && cell->fruit() && !isBehindDoor(*cell))
            touchNeighbor(*cell);
    playLineSound(*game());
    reward();
}

bool TaskRemove3::isBehindDoor(const Cell& cell) const {
    if (!field()->hasDoors() || !cell.isDoor() || cell.openAllDoors())
        return false;
    return std::any_of(_cells.begin(), _cells.end(),
                       [&](const Cell* matched) { return !field()->isDoorOpen(matched->slot(), cell.slot()); });
}

/// A neighbour that dies of it flies out without a removal of its own, so without a chain reaction.
void TaskRemove3::touchNeighbor(Cell& cell) {
    Fruit& fruit = *cell.fruit();
    if (game()->victoryCondition()->isConditionForGradation(fruit.fruitType()) && cell.canMatch() &&
        !field()->isCloseDoorsArea(cell.slot()))
        taskManager()->addTask(make<TaskAddBonusCounterToFruit>(&fruit), priority() + 1);
    fruit.burnNearCombination(_match.color, _cells);
    if (fruit.wantDie())
        flyOut(&fruit, _match.type);
}

void TaskRemove3::addSpecialPiece(int rank) {
    const Ref<Fruit> piece = FruitFactory::create(typeFromRankAndColor(rank, _match.color));
    taskManager()->addUrgentTask(make<TaskAddFruit>(piece, _match.generatedItemPos, _match.cellsCoordinates),
                                 priority());
}

void TaskRemove3::burstPieces(Slot except) {
    for (const Cell* cell : _cells)
        if (Fruit* fruit = cell->fruit(); fruit && cell->slot() != except && !fruit->isOtherRank())
            fruit->playMatch3({}, true);
}

Fruit* TaskRemove3::jointFruit() const {
    return field()->getFruitAt(_match.transformPoint);
}

} // namespace game
