#include "match3/cascade/removal/AbstractRemove.h"

#include "core/GameConstants.h"
#include "core/log/Log.h"
#include "match3/board/FruitField.h"
#include "match3/board/fruit/FruitFactory.h"
#include "match3/cascade/TaskLose.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/play/VictoryCondition.h"
#include "match3/screen/LevelScreen.h"

namespace game {

namespace {

void giveTimeBonus(PlayedLevel& game, Fruit& fruit, bool byBooster) {
    if (byBooster)
        game.loseCondition()->addSeconds(fruit.timeBonus());
    else
        game.panel()->flyTimeToGlory(&fruit, fruit.color(), fruit.timeBonus());
    if (TaskLose* pendingLoss = TaskLose::instance())
        pendingLoss->cancel();
}

/// The stamp flies to its goal; the plain piece that carried it is left to be sent away in its turn.
Fruit* peelStamp(PlayedLevel& game, Fruit& stamp) {
    const Slot slot = stamp.slot();
    game.flyToGoal(stamp, STAMP);
    game.field()->delFruit(&stamp, true);
    const Ref<Fruit> piece = FruitFactory::create(stamp.fruitType() - RANK_STAMP);
    return game.field()->addFruit(piece, slot) ? piece.get() : nullptr;
}

/// The points of a domino level's piece that reaches no goal.
int dominoPoints(const PlayedLevel& game, const Fruit& fruit, Shape shape) {
    if (!fruit.isFruit() || fruit.gradation() != 0)
        return 0;
    if (game.isWinnerBonus())
        return GameConstants::DOMINO_BOTTLE_SCORE_WIN;
    const Shape wanted = game.victoryCondition()->getCombinationByColor(fruit.color());
    return wanted != Shape::None && wanted != shape ? GameConstants::DOMINO_ONE_OTHER_BOTTLE_SCORE : 0;
}

void discard(PlayedLevel& game, Fruit& fruit, Shape shape) {
    VictoryCondition& goals = *game.victoryCondition();
    if (game.isBossGame() && goals.isCondition(fruit.fruitType(), fruit.scoreBonus(), shape)) {
        ++game.damageToBossByStep;
        goals.change(fruit.fruitType(), 1 + fruit.scoreBonus(), shape);
        game.panel()->bossDamage();
    }
    if (const int points = game.isDominoLevel() ? dominoPoints(game, fruit, shape) : 0)
        game.panel()->setScore(game.panel()->score() + points);
    game.field()->delFruit(&fruit, fruit.isDelayRemove());
}

} // namespace

void AbstractRemove::flyOut(Fruit* fruit, Shape shape, int boosterId) {
    if (!fruit) {
        Log::w("AbstractRemove.flyOut: f is null");
        return;
    }
    PlayedLevel& level = *game();
    VictoryCondition& goals = *level.victoryCondition();

    fruit->unHighlight();
    fruit->playShatter();
    if (fruit->isSuperFruit())
        fruit->playSuperFinishAnimation();
    else if (isOneOf(shape, Shape::T, Shape::Line5))
        fruit->playMatch3();
    if (fruit->timeBonus() > 0 && !level.isWinnerBonus())
        giveTimeBonus(level, *fruit, boosterId != NO_BOOSTER);
    if (fruit->isStamp() && goals.isCondition(STAMP))
        fruit = peelStamp(level, *fruit);
    if (!fruit)
        return;

    if (!level.isDominoLevel() || !isCombinationType(fruit->fruitType()))
        shape = Shape::None;
    const auto isWanted = [&](Shape as) {
        return fruit->canFlyToGlory() && goals.isCondition(fruit->fruitType(), fruit->scoreBonus(), as);
    };
    // One piece stands for its combination. The others may be wanted for themselves.
    const bool standsForAll = shape != Shape::None && isWanted(shape);
    if (!standsForAll && !isWanted(Shape::None))
        return discard(level, *fruit, shape);
    field()->delFruit(fruit, true);
    level.flyToGoal(*fruit, fruit->fruitType(), standsForAll ? shape : Shape::None);
    if (standsForAll)
        fruit->removeFromParent(); // the icon of its combination flies for it
}

} // namespace game
