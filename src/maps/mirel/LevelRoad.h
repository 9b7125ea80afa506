#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"
#include "engine/formats/Value.h"

#include <functional>
#include <vector>

namespace game {

class AssetStores;
class MapLevel;

/// The level buttons of Mirel's map, with their numbers in a layer above them. All are made once; only those on the
/// screen are in the tree.
class LevelRoad : public Sprite {
public:
    /// The first of a layout's nodes that is "Point_<number>"; undefined, with a warning, when there is none.
    static Value getPointConfig(int number, const Value& nodes);

    /// `onRelease` hears of each touch of a single finger that ends on an open level.
    explicit LevelRoad(std::function<void(MapLevel&)> onRelease);
    ~LevelRoad() override;
    void dispose() override;

    /// One for each level up to `lastLevel` that the layout "MW_Points" has a place for.
    void createButtons(AssetStores& assets, int lastLevel, int currentLevel);
    /// None for a level that is not there.
    MapLevel* buttonOf(int level) const;
    /// `mapY` is in screen pixels.
    void showButtonsOnScreen(double mapY, double mapScale);
    /// From now on the stars follow the player's records.
    void followRecords();

private:
    void addButton(int level, const Value& point, AssetStores& assets, bool isCurrent);
    void onRecordsChanged(Event& event);

    std::function<void(MapLevel&)> _onRelease;
    Ref<Sprite> _points = make<Sprite>();
    Ref<Sprite> _numbers = make<Sprite>();
    std::vector<Ref<MapLevel>> _buttons; ///< the highest level first
};

} // namespace game
