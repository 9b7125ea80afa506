/*
 * Tells that the board has no move left and sells a replay for a life. Both variants share layout
 * and closing, and differ in the picture and in how they restart.
 */
#include "level/dialogs/loss/PopupNoMoves.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "widgets/level/LevelEntry.h"

namespace game {

PopupNoMoves::PopupNoMoves() : DialogOf({.pack = DialogPacks::EXIT_GAME, .node = "PopupNoMoves"}) {}

void PopupNoMoves::onConstructComplete() {
    closeButton();
    lockable(button("BtnReplay", [this] { onRestartCallback(); }));
    setToken("txt", "no_comb_text");
    // The two pictures exclude each other, so both are set from the same answer.
    showNode("ImageWitch", !showsBoss());
    showNode("ImageBoss", showsBoss());
    if (!takeQuiet())
        SoundManager::playSound(MSound::OUT_PROCESS);
    DialogOf::onConstructComplete();
}

void PopupNoMoves::onRestartCallback() {
    Log::add("[PopupNoMoves]::onRestartCallback");
    // The restart runs only as the callback of the payment. This variant takes the level's amulets
    // along.
    payLife(data().id, LevelEntry::amuletsFor(data().id), "[PopupNoMoves]", [this] {
        hide();
        data().restartLevel();
    });
}

void PopupNoMovesBoss::onRestartCallback() {
    Log::add("POPUP NO MOVES BOSS RESTART BTN CLICKED!");
    // No amulets are passed here, and the level restarts before the dialog hides, the reverse of
    // the plain variant.
    payLife(data().id, {}, "[PopupNoMovesBoss]", [this] {
        data().restartLevel();
        hide();
    });
}

void PopupNoMoves::onClose() {
    data().quit();
    hide();
}

} // namespace game
