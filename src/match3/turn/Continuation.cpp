#include "match3/turn/Continuation.h"

#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "match3/cascade/TaskLose.h"
#include "match3/elements/bombs/Bomb.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/VictoryCondition.h"
#include "match3/turn/FruitGame.h"

namespace game::Continuation {

void goOn(FruitGame& game, Gift gift) {
    Bomb::addStepsToAll(gift.bombSteps);
    LoseCondition& limit = *game.loseCondition();
    game.isGameTypeTime() ? limit.addSeconds(gift.seconds) : limit.addSteps(gift.moves);
    if (TaskLose* pendingLoss = TaskLose::instance())
        pendingLoss->cancel();
    if (game.isBossGame())
        game.nextBossLevel = 1;
    EventManager::dispatch(GameEvent(GameEvent::CONTINUE_LEVEL_FROM_PREFAIL));
    game.resume(true);
}

void giveUp(FruitGame& game) {
    if (game.victoryCondition()->check())
        return game.resume(true); // the last goal has landed behind the offer
    const auto lose = [&game] {
        if (!game.isOver())
            game.gameLose();
    };
    game.isBossGame() ? Bomb::explodeAll(lose) : lose();
}

} // namespace game::Continuation
