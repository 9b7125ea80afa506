#include "notices/PopupExit.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "shell/Application.h"
#include "state/ScreenState.h"

namespace game {

PopupExit::PopupExit() : KitDialog({.pack = DialogPacks::EXIT_GAME, .node = "PopupExitGame"}) {}

void PopupExit::onConstructComplete() {
    closeButton();
    button("BtnExitPopupOrange", closeApplication, Click::Silent);
    setToken("txt", "exit_title");
    Log::add("[PopupExit]::onConstructComplete");
    KitDialog::onConstructComplete();
}

void PopupExit::onShowComplete() {
    KitDialog::onShowComplete();
    holdBackKey(false);
}

void PopupExit::onClose() {
    SoundManager::playSound(MSound::DIALOG_HIDE);
    holdBackKey(true);
    hide();
}

// Also when it could not be built.
void PopupExit::onDispose() {
    if (_holdsBackKey)
        holdBackKey(false);
}

void PopupExit::holdBackKey(bool held) {
    screenState().changingScreen = _holdsBackKey = held;
}

} // namespace game
