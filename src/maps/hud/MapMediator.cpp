#include "maps/hud/MapMediator.h"

#include "engine/base/RunState.h"
#include "maps/hud/ScreenMap.h"
#include "player/User.h"
#include "shell/Display.h"
#include "widgets/map/MapParts.h"

namespace game {
namespace {

struct Navigation {
    MapMediator::State state = MapMediator::STATE_TO_HOME;
};

} // namespace

MapMediator::State MapMediator::currentState() {
    return runState<Navigation>().state;
}

void MapMediator::setNavigationState(State state) {
    runState<Navigation>().state = state;
    if (ScreenMap* hud = ScreenMap::instance(); hud && hud->isConstructed())
        hud->switchHomeBttn(state == STATE_TO_HOME);
}

void MapMediator::positToMe() {
    if (WorldMapFace* map = Display::mainMap()) {
        map->goToPlayer();
        setNavigationState(STATE_TO_HOME);
    }
}

void MapMediator::positToHome() {
    if (WorldMapFace* map = Display::mainMap(); map && player().level() >= HomeLocationFace::LEVEL_TO_OPEN) {
        map->goToHome();
        setNavigationState(STATE_TO_LEVEL);
    }
}

} // namespace game
