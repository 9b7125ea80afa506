#pragma once

#include "maps/first/MapScene.h"

#include <functional>
#include <vector>

namespace game {

class MapLocation;

/// The locations of one main map: the home, and the world up to a little beyond the player. They load side by side.
class MapLocations : public Object {
public:
    /// `onAllReady` comes once, when the last of them is built.
    MapLocations(MapScene& scene, std::function<void()> onAllReady);
    void dispose() override;

    /// Makes them, and with them the level buttons.
    void load();
    /// Their mean progress, from 0 to 1.
    double percent() const;
    /// Puts them on the map, the home at the back.
    void show();

    /// None for one that was not made; the home's id is 0.
    IMapLocation* getLocation(int id) const; ///< nothing here calls it
    /// None for a level that none of them holds.
    MapLocation* getMapLocationBylevel(int level) const;
    /// What the player can scroll over, in the map's coordinates.
    Rect extent() const;

private:
    void append(IMapLocation& location, Sprite& sprite);
    void onLocationReady();

    struct Entry {
        IMapLocation* location;
        Ref<Sprite> sprite;
    };

    MapScene& _scene;
    std::function<void()> _onAllReady;
    std::vector<Entry> _entries; ///< the home first
    size_t _locationsCount = 0;  ///< of those that are ready
};

} // namespace game
