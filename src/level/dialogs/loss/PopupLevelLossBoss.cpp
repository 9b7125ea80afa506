/*
 * Shows the loss against a boss with a choice of powers for the next try. The power dialog it
 * builds on handles the choice and calls back here to start, which leads to the paid replay.
 */
#include "level/dialogs/loss/PopupLevelLossBoss.h"

#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "widgets/level/LevelFacts.h"

namespace game {

PopupLevelLossBoss::PopupLevelLossBoss()
    : LossDialog({.pack = DialogPacks::BOSS, .node = oriented("PopupLevelLossBoss")}) {}

std::string PopupLevelLossBoss::statName() const {
    return Stat::FROM_POPUP_LEVEL_BOSS_LOSE;
}

void PopupLevelLossBoss::onConstructComplete() {
    setToken("ElementsLevelLossBoss.tfLevel", "start_lvl_title", LevelFacts::shownNumber(data().id));
    offerPowers("ElementsLevelLossBoss.BtnRestartBlock", Click::Heard);
    setToken("ElementsLevelLossBoss.tfTask", "lose_boss_text_1");
    closeButton("ElementsLevelLossBoss.BtnCloseViolet");
    LossDialog::onConstructComplete();
}

void PopupLevelLossBoss::onShowComplete() {
    LossDialog::onShowComplete();
    SoundManager::musicFadeOut();
    // Only the losing sound depends on the quiet mark; the music fades either way.
    if (!takeQuiet())
        SoundManager::playSound(MSound::BOSS_LOSE);
    // Comes last, when the dialog is shown and its sounds are settled, to take up a choice that
    // was interrupted.
    resumeChoice();
}

void PopupLevelLossBoss::onChoice(int power) {
    // Only logs the try without a power; the restart itself runs through startLevel().
    if (power == 0)
        Log::add("[PopupLevelLossBoss]::onRestartCallback Restart Click");
}

} // namespace game
