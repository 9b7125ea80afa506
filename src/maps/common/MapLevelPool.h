#pragma once

#include "maps/common/MapLevel.h"

namespace game {

/// Where the maps get their level buttons. Each is new: a button belongs to the registry and the layer of one map.
struct MapLevelPool {
    static Ref<MapLevel> getButton(std::string id, Value point, Sprite* animatedLayer, AssetStores* assets) {
        return make<MapLevel>(std::move(id), std::move(point), animatedLayer, assets);
    }
};

} // namespace game
