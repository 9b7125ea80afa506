#include "level/screen/LevelPauses.h"

#include "core/events/ApplicationEvents.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "engine/base/Callback.h"
#include "match3/host/LevelHost.h"
#include "match3/host/LevelTutorial.h"
#include "match3/play/LevelState.h"
#include "match3/play/LoseCondition.h"
#include "match3/screen/LevelScreen.h"
#include "match3/turn/FruitGame.h"
#include "rules/LevelParams.h"
#include "state/AppState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

void LevelPauses::made() {
    Dispatcher& dialogs = DialogManager::instance();
    dialogs.on(DialogManager::FIRST_DIALOG_SHOW, this, &LevelPauses::onLoadPopup);
    dialogs.on(ApplicationEvents::DIALOG_SHOW, this, &LevelPauses::onShowPopup);
    dialogs.on(ApplicationEvents::DIALOG_HIDE, this, &LevelPauses::onHidePopup);
    dialogs.on(ApplicationEvents::DIALOG_CLOSE, this, &LevelPauses::onClosePopup);
}

void LevelPauses::onLoadPopup() {
    _resumeDue = true;
    _game.stopTimer();
}

void LevelPauses::onShowPopup() {
    _resumeDue = true;
    _game.onShowPopup();
}

void LevelPauses::onHidePopup() {
    if (DialogManager::isQueueEmpty() && std::exchange(_resumeDue, false))
        _game.onHidePopup();
}

void LevelPauses::onClosePopup() {
    if (DialogManager::isDialogs() || !DialogManager::isQueueEmpty())
        return;
    _game.startTimer();
    onHidePopup(); // what waited behind the last dialog may have been dropped during its slide
}

void LevelPauses::onExitClickHandler(bool deactivated) {
    if (_screen.checkUseSpecialItem())
        return;
    SoundManager::playSound(MSound::CLICK);
    const LevelTutorial& tutorial = *levelHost().tutorial;
    if (tutorial.onScreen())
        return;
    if (_screen.boosters().isPanelApplyVisible())
        return _screen.boosters().onBoosterCancelHandler();

    if (_screen.isExitLocked() || _game.isGameLose() || _game.isOver())
        return;
    if (deactivated)
        askToLeave(false);
    else if (tutorial.hasUncompletedSteps())
        Log::i("[ScreenGame]::onExitClickHandler", "The tutorial has steps left");
    else if ((_screen.isActive() || _screen.checkUseBooster()) && !DialogManager::isQueued(Dialogs::PopupLevelExit))
        askToLeave(true);
}

void LevelPauses::onDeactivate() {
    if (_game.isGameTypeTime() && _game.loseCondition()->left() > 0 && appState().deactivated &&
        !DialogManager::isDialogs())
        onExitClickHandler(true);
}

void LevelPauses::askToLeave(bool checkVisible) {
    const Callback<> quit([&game = _game] { game.exitGame(); }, levelOwner());
    DialogManager::showDialog(Dialogs::PopupLevelExit({quit, LevelParams::shownNumber(_game.levelNumber())}),
                              {.checkVisible = checkVisible});
}

} // namespace game
