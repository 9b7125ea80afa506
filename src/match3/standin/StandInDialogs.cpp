/*
 * Holds one open dialog as a pair of actions, one for each answer. Showing a dialog stops the
 * game, and either answer goes through press(), which closes the dialog before it runs the chosen
 * action. The game then goes on, unless that action ended the level, lost it or opened another
 * dialog.
 */
#include "match3/standin/StandInDialogs.h"

#include "core/GameConstants.h"
#include "core/events/EventManager.h"
#include "core/events/GameEvent.h"
#include "engine/base/Callback.h"
#include "match3/elements/creatures/Bomb.h"
#include "match3/host/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "match3/turn/LevelState.h"
#include "match3/turn/limits/LoseCondition.h"
#include "match3/turn/limits/TaskLose.h"

namespace game {

void StandInDialogs::showContinueOffer(FruitGame& game, bool fromBomb) {
    _fromBomb = fromBomb;
    game.panel()->stopTimer();
    show(Open::ContinueOffer, Callback<>([this] { continueLevel(); }, levelOwner()),
         Callback<>([this] { giveUp(); }, levelOwner()));
}

void StandInDialogs::showLoss(Loss loss) {
    show(Open::Loss, loss.restartLevel, [loss] {
        loss.ifLoseLevel();
        loss.quit();
    });
}

void StandInDialogs::showNoMoves(NoMoves noMoves) {
    show(Open::NoMoves, noMoves.restartLevel, noMoves.quit);
}

void StandInDialogs::accept() {
    press(_accept);
}

void StandInDialogs::decline() {
    press(_decline);
}

void StandInDialogs::show(Open dialog, Action accept, Action decline) {
    _open = dialog;
    _accept = std::move(accept);
    _decline = std::move(decline);
    FruitGame::instance()->stop();
    changed();
}

void StandInDialogs::press(Action button) {
    // A second press on the same dialog finds nothing open and does nothing.
    if (std::exchange(_open, Open::None) == Open::None)
        return;
    // The members are emptied before the action runs, as it may open a new dialog whose actions
    // must stay. The action itself lives on in the parameter.
    _accept = _decline = nullptr;
    changed();
    button();
    // The game is looked up again because the action may have ended it.
    if (FruitGame* game = FruitGame::instance(); game && _open == Open::None && !game->isGameLose()) {
        game->loseCondition()->startTime(true);
        game->resume();
    }
}

void StandInDialogs::continueLevel() const {
    FruitGame& game = *FruitGame::instance();
    LoseCondition& limit = *game.loseCondition();
    if (game.isGameTypeTime()) {
        limit.setLeft(limit.left() + GameConstants::ADD_TIME_ON_LEVEL);
        limit.draw();
    } else {
        limit.addSteps(GameConstants::ADD_MOVES_ON_LEVEL);
    }
    // A loss that is already pending must go, or it could still end the level that was just
    // continued.
    if (TaskLose* pendingLoss = TaskLose::instance())
        pendingLoss->cancel();
    Bomb::addStepsToAll(GameConstants::ADD_BOMB_LEVEL);
    if (game.isBossGame())
        game.nextBossLevel = 1;
    EventManager::dispatch(GameEvent(GameEvent::CONTINUE_LEVEL_FROM_PREFAIL));
    // After an accepted offer press() calls resume() once more, without the flag.
    game.resume(true);
}

/// Against a boss, the bombs that have run out are seen to explode first.
void StandInDialogs::giveUp() const {
    FruitGame& game = *FruitGame::instance();
    if (game.isBossGame())
        Bomb::explodeAll([&game] { game.gameLose(); });
    else
        game.gameLose();
}

} // namespace game
