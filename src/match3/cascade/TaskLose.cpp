/*
 * Turns a loss into its outcome once landings are over. start() only waits; decide() then checks
 * that the loss still holds, marks the game lost, and either ends it or shows the offer to
 * continue. The newest task registers itself in the level's state, where instance() finds it so
 * that others can cancel it.
 */
#include "match3/cascade/TaskLose.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "match3/host/LevelDialogs.h"
#include "match3/host/LevelHost.h"
#include "match3/play/LevelState.h"
#include "match3/play/LoseCondition.h"
#include "match3/play/PlayedLevel.h"
#include "match3/screen/LevelScreen.h"

namespace game {

void TaskLose::made() {
    levelState<Weak<TaskLose>>() = this;
}

TaskLose* TaskLose::instance() {
    return levelState<Weak<TaskLose>>();
}

void TaskLose::cancel() {
    Log::i("TaskLose.cancel");
    _canceled = true;
}

void TaskLose::start() {
    Task::start();
    afterLandings([this] { decide(); });
}

void TaskLose::decide() {
    if (isStillDue()) {
        game()->setGameLose(true);
        if (_loseType == LOSE_TYPE_IMPOSSIBLE_SHUFFLE) {
            Log::w("Game End: impossible shuffle");
            game()->gameLose();
        } else {
            offerToContinue();
        }
        // The game is stopped before finish() hands the turn back.
        game()->stop();
    }
    finish();
}

/// Since it was queued, the last goal may have landed, or the offer that a bomb brought may have given new seconds.
bool TaskLose::isStillDue() const {
    // Only LOSE_TYPE_LOSE asks the lose condition again; a bomb or a failed shuffle stays due
    // unless it is cancelled or the level is won.
    return !_canceled && !game()->isGameWin() && (_loseType != LOSE_TYPE_LOSE || game()->loseCondition()->check());
}

void TaskLose::offerToContinue() {
    // Trouble while closing the booster panel is logged and must not keep the offer from
    // appearing.
    try {
        if (game()->panel()->boosters().isPanelApplyVisible())
            game()->panel()->boosters().onBoosterCancelHandler();
    } catch (const std::exception& error) {
        Log::e("[TaskLose]::start - Error: CancelBooster", error);
    }
    levelHost().dialogs->showContinueOffer(_loseType == LOSE_TYPE_BOMB);
    SoundManager::playSound(MSound::OUT_PROCESS);
}

void TaskLose::destroy() {
    levelState<Weak<TaskLose>>() = nullptr;
}

} // namespace game
