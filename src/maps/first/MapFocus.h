#pragma once

#include "widgets/map/FirstMapFace.h"

#include <optional>

namespace game {

class MapCamera;
struct MapScene;

/// What the main map looks at. It sends the camera to a level, a building or a mine, and again when the screen changes
/// its size; and it tells the HUD whether the player is nearer to the home or to the current level.
class MapFocus {
public:
    static constexpr double MARGIN_DISTANCE = 100; ///< so near the home's middle counts as there

    /// All are parts of the map, which owns this too.
    MapFocus(Sprite& map, const MapScene& scene, MapCamera& camera) : _map(map), _scene(scene), _camera(camera) {}

    // Going somewhere.
    /// To the level that was tapped last, once; else to the player's.
    void goToCurrentLevel(bool now, bool ignoreClicked = false);
    void goToHome(bool now);
    void goToBuild(std::string_view name, bool now);
    void mapGoToMine(int mineId, bool now, int shift = 0);
    void mapGoToHomelocation(const FirstMapFace::HomeView& how);
    void onResize();

    // What the camera reports.
    void onMoveOrdered();
    void updatePositionState();

    std::optional<Point> homeLocCenter; ///< none until the map is ready

private:
    enum class Subject { None, CurrentLevel, HomeLocation };

    void centerOn(Point point, bool now, int shift = 0);
    void offerNavigation(Point level) const;

    Sprite& _map;
    const MapScene& _scene;
    MapCamera& _camera;
    Subject _subject = Subject::None;
    bool _isInHome = false; ///< it has been there once
};

} // namespace game
