/*
 * Tells of a lost level and offers a replay or the way out. The base class pays the life and
 * restarts; this one adds the layout, the size and the sounds.
 */
#include "level/dialogs/loss/PopupLevelLoss.h"

#include "analytics/Stat.h"
#include "core/log/Log.h"
#include "core/screen/DimensionManager.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"

namespace game {

namespace {

constexpr double HEIGHT_WITH_MARGIN = 1.05;

} // namespace

PopupLevelLoss::PopupLevelLoss() : LossDialog({.pack = DialogPacks::LEVEL, .node = oriented("PopupLevelLoss")}) {}

std::string PopupLevelLoss::statName() const {
    return Stat::FROM_POPUP_LEVEL_LOSE;
}

void PopupLevelLoss::onConstructComplete() {
    lockable(closeButton("ElementsLevelLoss.BtnCloseViolet"));
    lockable(button(
        "ElementsLevelLoss.BtnReplay", [this] { onRestartCallback(); }, Click::Silent));
    setToken("ElementsLevelLoss.tfLoss", "lose_lvl_text");
    setToken("ElementsLevelLoss.txt", "invite_friends_text");
    LossDialog::onConstructComplete();
}

void PopupLevelLoss::onResized() {
    // The factor multiplies the present scale, and the tighter side decides. The margin counts the
    // height as 5% more: a dialog exactly as high as the screen shrinks to about 0.95.
    setScale(scale() *
             std::min(DimensionManager::W_S() / width(), DimensionManager::H_S() / (height() * HEIGHT_WITH_MARGIN)));
    // Centring comes after scaling, because it needs the new width and height.
    setPosition((DimensionManager::W() - width()) / 2, (DimensionManager::H() - height()) / 2);
}

void PopupLevelLoss::onShowComplete() {
    LossDialog::onShowComplete();
    // A quiet showing leaves both the music and the losing sound alone.
    if (takeQuiet())
        return;
    SoundManager::musicFadeOut();
    SoundManager::playSound(MSound::LOSE);
}

void PopupLevelLoss::onRestartCallback() {
    Log::add("POPUP LEVEL LOSS RESTART BTN CLICKED!");
    // The button is silent by itself, so the click is played here, and only when there is no life
    // to pay with.
    if (!hasLife())
        playClick();
    replay("[PopupLevelLoss]");
}

} // namespace game
