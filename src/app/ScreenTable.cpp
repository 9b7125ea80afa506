#include "app/ScreenTable.h"

#include "app/boot/MenuPanel.h"
#include "level/screen/ScreenGame.h"
#include "maps/first/Map.h"
#include "maps/hud/ScreenMap.h"
#include "maps/mirel/MirelWorldMap.h"
#include "mines/home/BuildHintManager.h"
#include "mines/home/HomeLocation.h"
#include "mines/map/MapMine.h"
#include "mines/screen/MineLocation.h"
#include "rules/LevelParams.h"
#include "server/ConnectionState.h"
#include "shell/Screens.h"

namespace game {

void installScreenTable() {
    ScreenTable& table = screenTable();
    table.loadingScreen = [] { return make<MenuPanel>(); };
    table.mapHud = [] { return make<ScreenMap>(); };
    table.mirelWorld = [](ScreenTable::Ready onReady) { return make<MirelWorldMap>(std::move(onReady)); };
    mapParts().homeLocation = [](const Value& entry) { return make<HomeLocation>(entry); };
    mapParts().onScroll = {BuildHintManager::hide, nullptr};
    table.mainMap = [](ScreenTable::Ready onReady) { return make<Map>(std::move(onReady)); };
    connectionState().unfreezeMap = Map::unfreezeMap;
    table.mine = MineLocation::ofCurrentMine;
    table.hasMine = MineLocation::hasCurrentMine;
    mapParts().mine = [](Sprite& location, MineData& model) { return make<MapMine>(location, model); };
    mapParts().onMineHover = {MapMine::setCurrentMineHover, nullptr};
    table.game = [](int level, ScreenTable::Ready onReady, ScreenTable::Ready onFailed) {
        return make<ScreenGame>(LevelParams::getLevelById(level), std::move(onReady), std::move(onFailed));
    };
}

} // namespace game
