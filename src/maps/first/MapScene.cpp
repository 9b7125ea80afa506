/*
 * Stacks the map's layers from back to front, and finds level buttons and mines by number in the
 * scene's lists.
 */
#include "maps/first/MapScene.h"

#include "core/log/Log.h"

#include <algorithm>

namespace game {

void MapScene::addLayersTo(Sprite& map) const {
    for (const Ref<Sprite>& layer : {locationsLayer, decayLayer, Ref<Sprite>(friendsAvatarsLayer),
                                     mapLevelsAnimatedLayer, mapLevelsLayer, cloudsLayer, myAvatarLayer, witchLayer})
        map.add(layer);
    // The witch's layer is added last and lies over the others, so it must let touches through to
    // them.
    witchLayer->setTouchable(false);
}

MapLevel* MapScene::getMapLevelByID(int level) const {
    if (levels.empty()) {
        Log::w("[Map]", "No levels yet - ", level);
        return nullptr;
    }
    // A level below 1 is read as 1, and one without a button gives the last button: with buttons 1
    // to 40, level 57 gives 40.
    const auto found = std::ranges::find(levels, std::max(level, 1), &MapLevel::numberLevel);
    return found == levels.end() ? levels.back() : *found;
}

ScreenRef<MapMineFace> MapScene::getMineByID(int id) const {
    for (const ScreenRef<MapMineFace>& mine : mines)
        if (!mine.sprite()->disposed() && mine->id() == id)
            return mine;
    return {};
}

} // namespace game
