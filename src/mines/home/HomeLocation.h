#pragma once

#include "ui/view/GUIView.h"
#include "widgets/map/MapParts.h"

#include <string>
#include <vector>

namespace game {

class MapBuilding;

/// The player's home at the foot of the first world's map: two layouts over a background. Those of their nodes that the
/// catalog names are buildings, and show how many of them the player owns.
class HomeLocation final : public GUIView, public HomeLocationFace {
public:
    static constexpr const char* LOG_CH = "[HomeLocation]";

    /// That of the first world's map; none on another screen.
    static HomeLocation* current();
    /// The pictures of the buildings, for dialogs and hints. None without a home, or while the catalog sells no
    /// building.
    static AssetManagerZip* iconAssets();

    /// From the catalog's "homeLocation".
    explicit HomeLocation(Value locationData);
    ~HomeLocation() override;
    void dispose() override;

    // As a location of the map.
    int id() const override { return 0; }
    double originalWidth() const override { return _layout["width"].toNumber(); }
    double originalHeight() const override { return _layout["height"].toNumber(); }
    int locationX() const override { return _locationData["x"].toInt(); }
    int locationY() const override { return _locationData["y"].toInt(); }
    Value configLoc() const override;
    Value configData() const override { return {}; }
    void load() override;
    double percent() const override { return _percent; }
    void show() override;
    bool isLoad() const override { return _isLoad; }

    // Its buildings.
    MapBuilding* mainHouse() const;
    /// Whatever the case of the name.
    MapBuilding* getBuildingByName(std::string_view name) const;
    DisplayObject* buildingNode(std::string_view name) const override;
    Point getHomePosition() const override;
    Point getBuildPosition(std::string_view name) const override;
    Rect getHomeBounds() const override;
    void updateBuildingsStates() override;

private:
    void onProgress(double ratio);
    void build();
    void constructLayers();
    void makeBuildings();
    void addBackground();
    MapBuilding* buildingNamed(std::string_view exactName) const;

    Value _locationData;
    Value _layout; ///< of the upper layer, which gives the size
    std::vector<std::string> _buildingNames;
    std::vector<Ref<MapBuilding>> _buildings;
    double _percent = 0;
    bool _isLoad = false;
    bool _usesIcons = false;
};

} // namespace game
