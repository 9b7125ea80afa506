#pragma once

#include "assets/AssetManagerZip.h"
#include "maps/common/FriendChips.h"
#include "maps/common/MapLevel.h"
#include "maps/first/scenery/MapPoints.h"
#include "widgets/map/MapParts.h"

#include <vector>

namespace game {

/// What the parts of one main map share: its packs, its layers, and what the locations have put into them.
struct MapScene {
    /// Puts the layers into the map.
    void addLayersTo(Sprite& map) const;

    /// The last button stands in for a level that has none; none, with a warning, while there are no buttons.
    MapLevel* getMapLevelByID(int level) const;
    ScreenRef<MapMineFace> getMineByID(int id) const;

    Ref<AssetManagerZip> assets;
    MapPoints points;

    // From the back.
    Ref<Sprite> locationsLayer = make<Sprite>();
    Ref<Sprite> decayLayer = make<Sprite>();
    Ref<FriendChips> friendsAvatarsLayer = make<FriendChips>(); ///< beneath the numbers
    Ref<Sprite> mapLevelsAnimatedLayer = make<Sprite>();        ///< stars, sparks and the button that shines
    Ref<Sprite> mapLevelsLayer = make<Sprite>();                ///< the buttons
    Ref<Sprite> cloudsLayer = make<Sprite>();
    Ref<Sprite> myAvatarLayer = make<Sprite>();
    Ref<Sprite> witchLayer = make<Sprite>();

    std::vector<Ref<MapLevel>> levels; ///< rising; without the portals' buttons
    std::vector<ScreenRef<MapMineFace>> mines;
    ScreenRef<HomeLocationFace> home;
};

} // namespace game
