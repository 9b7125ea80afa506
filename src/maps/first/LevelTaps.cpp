#include "maps/first/LevelTaps.h"

#include "core/log/Log.h"
#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "maps/common/MapLevel.h"
#include "player/User.h"
#include "rules/LevelParams.h"
#include "server/Connection.h"
#include "state/TutorialState.h"
#include "ui/dialogs/DialogManager.h"
#include "ui/root/BackLoading.h"
#include "widgets/level/LevelFacts.h"
#include "widgets/map/FirstMapFace.h"
#include "widgets/panels/MapLock.h"

namespace game {

void LevelTaps::listenTo(MapLevel& button) {
    button.on(TouchEvent::TOUCH, this, [this, &button](TouchEvent& event) { onTouch(button, event); });
}

void LevelTaps::onTouch(MapLevel& button, TouchEvent& event) {
    const Touch* touch = event.touch(&button);
    // A button that the pointer has left hears of it after the one that it was pressed on.
    if (!button.enabled() || !touch)
        return;
    if (touch->phase == TouchPhase::Ended)
        button.endGlowEffect();
    if (_tap.follow(touch) && _map.touchableMap())
        onLevelClicked(button.numberLevel());
}

void LevelTaps::onLevelClicked(int level) {
    if (MapLock::byTutorial())
        return;
    try {
        SoundManager::playSound(MSound::CLICK);
        screenState().lastLevelClicked = level;
        showLevelInfo(level);
    } catch (const std::exception& error) {
        Log::e("[Map]", "::onLevelClicked -", error);
    }
}

void LevelTaps::showLevelInfo(int level) {
    if (tutorialState().onScreen)
        tutorialState().animateHide();
    if (level == 1 && player().level() <= 1)
        return Display::startLevel(level);

    const DialogRequest dialog = LevelFacts::startDialog(level);
    const bool needsTop = !LevelParams::getLevelData(level).has("top");
    const bool waits = !DialogManager::isDialogs();
    if (waits)
        BackLoading::addSpinner(1.5, 0.1, "Map::showLevelInfo");
    DialogManager::showDialog(dialog);
    // The dialog takes the spinner away; one that was refused would leave the map locked.
    if (waits && !DialogManager::isPending(dialog.id))
        BackLoading::removeSpinner();
    if (needsTop)
        Connection::loadLevelTopResults(level);
}

} // namespace game
