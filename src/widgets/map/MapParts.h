#pragma once

#include "engine/base/Callback.h"
#include "engine/base/RunState.h"
#include "shell/Screens.h"
#include "widgets/map/IMapLocation.h"

#include <string_view>
#include <vector>

namespace game {

class MineData;

// What stands on the first world's map but is made in another room. Each is a Sprite that also derives from its face.

/// The player's home with its buildings. Places are in the map's coordinates, because the home lies at its origin.
class HomeLocationFace : public IMapLocation {
public:
    /// Of the first world. From here on the player can go there and build.
    static constexpr int LEVEL_TO_OPEN = 7;

    /// It is built.
    virtual bool isLoad() const = 0;
    // The middle of the main house or of a building, and the house's bounds; the origin without one.
    virtual Point getHomePosition() const = 0;
    virtual Point getBuildPosition(std::string_view name) const = 0;
    virtual Rect getHomeBounds() const = 0;

    // For the map tutorial.
    /// The node of a building, whatever the case of its name; none without one.
    virtual DisplayObject* buildingNode(std::string_view name) const = 0;
    virtual void updateBuildingsStates() = 0;

protected:
    ~HomeLocationFace() = default;
};

/// The building of a mine. Its location calls the operations of the first group in their order, and then places it.
class MapMineFace {
public:
    /// The child that takes its touches has this name; the map watches it for a long press.
    static constexpr const char* TOUCH_NODE = "mine";

    virtual void addStateImgs(std::vector<Ref<DisplayObject>> images) = 0;
    /// Adds the layer of its hints to the map.
    virtual void addObjectAbove() = 0;
    virtual void setState(int state) = 0;
    virtual void updateHintState() = 0;
    /// Its location is shown.
    virtual void addClickListener() = 0;

    virtual int id() const = 0;
    virtual int levelToUnlock() const = 0;
    virtual int statesNum() const = 0;
    /// For the map tutorial; none until its hints are built.
    virtual DisplayObject* hintWheel() const = 0;

protected:
    ~MapMineFace() = default;
};

/// How the map gets these parts, and what it tells their room; the application fills it in.
struct MapParts {
    /// From the catalog's "homeLocation". It does not load before it is told to.
    std::function<ScreenRef<HomeLocationFace>(const Value& entry)> homeLocation;
    /// The location is in its place already, and outlives the building.
    std::function<ScreenRef<MapMineFace>(Sprite& location, MineData& model)> mine;

    Callback<MapMineFace*> onMineHover; ///< a long press on that building has begun; none: it has ended
    Callback<> onScroll;                ///< the hint of a building goes
};

inline MapParts& mapParts() {
    return runState<MapParts>();
}

} // namespace game
