#include "widgets/panels/MapLock.h"

#include "shell/Display.h"
#include "state/TutorialState.h"
#include "widgets/level/LevelFacts.h"

namespace game::MapLock {

bool byTutorial() {
    return tutorialState().isRunning || (Display::mainMap() && LevelFacts::isMapTutorialDue());
}

void forAMoment() {
    if (WorldMapFace* map = Display::mainMap())
        map->timeoutLockMap();
    if (MapHudFace* hud = Display::screenMap())
        hud->timeoutLockScreenMap();
}

} // namespace game::MapLock
