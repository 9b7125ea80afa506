#pragma once

#include "core/Prelude.h"
#include "engine/base/Geometry.h"
#include "engine/base/Object.h"
#include "maps/mirel/LocationWindow.h"

namespace game {

class CloudCover;
class LevelRoad;

/// Moves Mirel's map under the screen, always at once. After every change it does the same three things in the same
/// order: it takes the limits from the window of locations, lets the clouds widen them, and keeps the map inside.
class MapScroller : public Object {
public:
    /// All are parts of the map, which owns the scroller too.
    MapScroller(Sprite& map, AssetManagerZip& assets, LocationWindow& window, CloudCover& clouds, LevelRoad& road);

    void updateLimits();
    /// Enlarges a map that is narrower than the screen.
    void fitToScreen();

    // Moving.
    /// Takes a point of the map as near to the middle of the screen as the limits allow.
    void centerOn(Point point);
    /// Not while the spinner waits for a location.
    void drag(Point step);

private:
    void scrollTo(Point target);
    void checkWindowEdges();
    void loadBackgrounds(const LocationWindow::Locations& locations);
    void placeClouds();

    Sprite& _map;
    AssetManagerZip& _assets;
    LocationWindow& _window;
    CloudCover& _clouds;
    LevelRoad& _road;

    // The parts of the map, in screen pixels, that may come to the top of the screen.
    double _upperLimit = 0;
    double _lowerLimit = 0;
    int _cloudRetry = 0; ///< the timer
    bool _isSignPlaced = false;
};

} // namespace game
