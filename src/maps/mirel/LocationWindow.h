#pragma once

#include "core/Prelude.h"
#include "engine/display/Sprite.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

class AssetManagerZip;

/// The background layer of Mirel's map. The locations stand on one another, the first at the bottom; only a window of
/// a few of them is in memory, and the one above the highest that is open. The window slides as the map is scrolled.
class LocationWindow : public Sprite {
public:
    static constexpr int MAX_LOCATIONS = 4;

    using Locations = std::vector<int>;

    /// Where a location lies, in the map's coordinates: the further on, the lower the numbers.
    struct Place {
        double top = 0;
        double bottom = 0;
    };

    /// The pack of a location, the picture in it, and its key in the table "MW_Config".
    static std::string backgroundName(int location);
    /// Of the picture that was placed last, on any map of this run.
    static double locationWidth();

    /// It begins at the highest open location. The registry stays the map's.
    LocationWindow(AssetManagerZip& assets, int openCount);
    ~LocationWindow() override;

    // At the start: the map loads these with its own packs, and then has them placed.
    Locations firstLocations() const;
    void placeAll(const Locations& locations);

    // Where it stands.
    int low() const { return _low; }
    int high() const { return _high; }
    /// None when the table lacks it.
    std::optional<Place> placeOf(int location) const;
    bool isPictureMissingAbove() const { return _missing == _high + 1; }

    // Sliding frees the pictures that leave, and returns the locations that came in. `mapY` is in screen pixels.
    /// As far as it takes to have the top of the screen in the window's middle, if that would be outside.
    Locations slideTo(double mapY, double mapScale);
    /// One step, when the screen has come close to an edge.
    Locations slideAtEdge(double mapY, double mapScale);

    // Getting their pictures.
    /// Places those that are in memory, and returns the others.
    Locations placeLoaded(const Locations& locations);
    void fetch(const Locations& locations, std::function<void()> onPlaced);
    bool isFetching() const { return _fetches > 0; }

private:
    int locationAt(double mapY, double mapScale) const;
    int slide(int step);
    void place(int location);
    void layGround(int location);
    void release(int location);

    Ref<AssetManagerZip> _assets;
    int _openCount;
    int _low;
    int _high;
    int _missing = 0; ///< the last location whose picture could not be placed
    int _fetches = 0; ///< under way
};

} // namespace game
