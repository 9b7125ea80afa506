#include "widgets/level/LevelFacts.h"

#include "player/User.h"
#include "player/catalog/LocationList.h"
#include "rules/LevelParams.h"
#include "state/ScreenState.h"
#include "state/SharedManager.h"
#include "state/TutorialState.h"
#include "ui/dialogs/requests/LevelDialogs.h"

namespace game {

int LevelFacts::shownNumber(int level) {
    return LevelParams::shownNumber(level);
}

int LevelFacts::points(int level, int score) {
    return score * LevelParams::getLevelById(level)->scoreMultiplier();
}

bool LevelFacts::isReached(int level) {
    return level >= LocationList::MINE_RANK ||
           level <= (level > LocationList::LEVELS_OFFSET ? player().mirel_level() : player().level());
}

DialogRequest LevelFacts::startDialog(int level) {
    if (LevelParams::getLevelById(level)->isBossLevel())
        return Dialogs::PopupLevelStartBoss({.id = level});
    return (level < LocationList::MINE_RANK ? Dialogs::PopupLevelStart : Dialogs::PopupMineStart)({.id = level});
}

bool LevelFacts::isMapTutorialDue() {
    return !screenState().isMirelWorld() && screenState().oldLvl == TutorialState::LEVEL_MAP_TUTOR &&
           player().map_tutorial &&
           !SharedManager::getSetting(SharedManager::KEY_COOKIES, TutorialState::NEED_SHOW_MAP_TUTORIAL).truthy();
}

} // namespace game
