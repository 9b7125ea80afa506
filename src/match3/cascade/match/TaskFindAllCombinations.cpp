#include "match3/cascade/match/TaskFindAllCombinations.h"

#include "match3/board/FruitField.h"
#include "match3/cascade/fall/TaskCheckDropSpawns.h"
#include "match3/cascade/fall/TaskFall.h"
#include "match3/cascade/match/NumberAnimation.h"
#include "match3/cascade/match/TaskRemove4.h"
#include "match3/cascade/match/TaskRemove5.h"
#include "match3/cascade/match/TaskRemoveAmulets.h"
#include "match3/cascade/match/TaskRemoveL.h"
#include "match3/cascade/match/TaskRemoveT.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelPlayer.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/TaskManager.h"
#include "match3/play/VictoryCondition.h"
#include "match3/search/FieldMath.h"
#include "rules/LevelParams.h"

namespace game {

namespace {

Ref<Task> makeRemoval(const Combination& match) {
    if (match.color == COLOR_AMULET)
        return make<TaskRemoveAmulets>(match);
    switch (match.type) {
    case Shape::Line4: return make<TaskRemove4>(match);
    case Shape::Line5: return make<TaskRemove5>(match);
    case Shape::L: return make<TaskRemoveL>(match);
    case Shape::T: return make<TaskRemoveT>(match);
    default: return make<TaskRemove3>(match);
    }
}

/// Without the pieces that stay under their chain, and without spirits, which have a goal of their own.
int goalUnitsOf(const PlayedLevel& game, const Combination& match) {
    const int extra = game.isBossGame() ? levelHost().player->getCurrentBoostToBossDamage() : 0;
    int units = 0;
    for (const Slot slot : match.cellsCoordinates) {
        const Fruit& fruit = *game.field()->getFruitAt(slot);
        if (fruit.cell()->chainLife() <= 1 && !fruit.isSpirit() &&
            game.victoryCondition()->isCondition(fruit.fruitType(), fruit.scoreBonus()))
            units += 1 + fruit.scoreBonus() + extra;
    }
    return units;
}

void showScoreNumber(const PlayedLevel& game, const Combination& match) {
    if (!isColor(match.color) || !game.victoryCondition()->isCondition(match.color))
        return;
    const Point toMiddle{match.shape == Shape::Line4H ? HALF_CELL : 0, match.shape == Shape::Line4V ? HALF_CELL : 0};
    const auto number = make<NumberAnimation>(goalUnitsOf(game, match), COLOR_NAMES[match.color]);
    number->setPosition(match.transformPoint.center() + toMiddle);
    number->play();
    game.field()->textLayer()->add(number);
}

} // namespace

void TaskFindAllCombinations::start() {
    Task::start();
    if (game()->levelParams()->spawns.given)
        taskManager()->addTask(make<TaskCheckDropSpawns>(), priority() + 1);

    std::vector<Combination> matches = FieldMath::getOpenCombinations(*field());
    for (Combination& match : matches) {
        placeSpecialPiece(match);
        taskManager()->addTask(makeRemoval(match), priority() + 1);
        showScoreNumber(*game(), match);
    }
    if (!matches.empty())
        taskManager()->addUrgentTask(make<TaskFall>(), priority());
    finish();
}

void TaskFindAllCombinations::placeSpecialPiece(Combination& match) const {
    for (const Fruit* fruit : _moved) {
        if (fruit && match.contains(fruit->slot())) {
            match.generatedItemPos = fruit->slot();
            return;
        }
    }
}

} // namespace game
