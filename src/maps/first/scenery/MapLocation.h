#pragma once

#include "player/catalog/LocationList.h"
#include "ui/view/GUIView.h"
#include "widgets/map/MapParts.h"

#include <vector>

namespace game {

class MapLevel;
class MapLocationAnim;
class MineData;
struct MapScene;

/// Fifteen levels of the first world: their landscape, and the mines and the portal that stand in it. Its art is in a
/// registry of its own. Its buttons, which it makes only once the player has reached it, go into the map's layers.
class MapLocation : public GUIView, public IMapLocation {
public:
    /// `id` is its place in the catalog, from 1.
    MapLocation(int id, Location record, MapScene& scene);
    ~MapLocation() override;
    void dispose() override;

    int id() const override { return _id; }
    double originalWidth() const override { return _originalSize.x; }
    double originalHeight() const override { return _originalSize.y; }
    int locationX() const override { return _record.entry["x"].toInt(); } ///< nothing here calls it
    int locationY() const override { return _record.entry["y"].toInt(); } ///< nothing here calls it
    Value configLoc() const override;
    Value configData() const override { return _record.entry; } ///< nothing here calls it

    void load() override;
    double percent() const override { return _percent; }
    void show() override;

    bool holds(int level) const { return _record.holds(level); }
    /// The signs of decay; none unless it holds the player's level.
    MapLocationAnim* animMap() const { return _animMap; }

private:
    // Becoming ready.
    void addLevelButtons();
    Ref<MapLevel> addButton(const std::string& id, const Value& point, double drop);
    void onProgress(double ratio);
    void build();
    void onConstructComplete() override;

    // What stands in it.
    void placeMines();
    void placeMine(DisplayObject& node, MineData& model, Sprite& holder);
    void updatePortals();
    MapLevel* addPortalButton();
    void addBackground();

    int _id;
    Location _record;
    MapScene& _scene;
    double _percent = 0;
    Point _originalSize;
    std::vector<ScreenRef<MapMineFace>> _mines;
    Ref<MapLocationAnim> _animMap;
};

} // namespace game
