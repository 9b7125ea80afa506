#include "level/dialogs/win/StarWinDialog.h"

#include "core/sound/MSound.h"
#include "core/sound/SoundManager.h"
#include "player/model/UserLevels.h"
#include "social/posts/OpenGraphPost.h"
#include "widgets/level/LevelFacts.h"

namespace game {

StarWinDialog::StarWinDialog(Setup setup) : WinDialog(std::move(setup), "ElementsLevelWin") {}

void StarWinDialog::onConstructComplete() {
    showResult("win_lvl_title", LevelFacts::points(levelId(), data().score));
    _starCount = UserLevels::getLevelStars(levelId());
    _stars = StarRow(sprite(group()), _starCount);
    _stars.darken();
    _stars.sway();
    WinDialog::onConstructComplete();
}

void StarWinDialog::onShowComplete() {
    WinDialog::onShowComplete();
    if (!takeQuiet()) { // or the long jingle would run over itself
        SoundManager::musicFadeOut();
        SoundManager::playSound(MSound::WIN_LEVEL);
    }
    _stars.reveal();
}

void StarWinDialog::onClose() {
    playClick();
    hide();
}

void StarWinDialog::onHide() {
    SoundManager::musicFadeIn();
    WinDialog::onHide();
}

void StarWinDialog::post(const FBAction& action, int picture) {
    const std::string number = std::to_string(shownNumber());
    postThenHide({.action = action,
                  .id = picture,
                  .titleReplaces = {number},
                  .descReplaces = {number, std::to_string(_starCount)}},
                 levelId());
}

} // namespace game
