#pragma once

#include "player/catalog/LocationList.h"
#include "shell/Screens.h"

#include <cstdint>

namespace eng {
class TouchEvent;
}

namespace game {

class CloudCover;
class FriendChips;
class LevelRoad;
class LocationWindow;
class MapLevel;
class MapScroller;
class PlayerProgress;

/// The map of Mirel's world, and the first screen after loading: a tall strip of locations with a button for each
/// level. It is built anew for each visit, and shows the player's level as it was then.
///
/// From the back: LocationWindow, FriendChips, LevelRoad, CloudCover and the player's avatar. MapScroller moves it, and
/// PlayerProgress shows what follows a win.
class MirelWorldMap : public Sprite, public WorldMapFace {
public:
    static constexpr int LEVELS_OFFSET = LocationList::LEVELS_OFFSET;
    static constexpr int LEVELS_ON_LOCATION = LocationList::LEVELS_PER_LOCATION;

    // The level that the next goToCurrentLevel() centres on, on this map or a later one.
    static int lastLevelClicked();
    static void setLastLevelClicked(int level);

    explicit MirelWorldMap(ScreenTable::Ready onReady);
    ~MirelWorldMap() override;
    void dispose() override;

    DisplayObject& scenery() override { return *this; }
    AssetManagerZip* assets() const override { return _assets; }
    void showLevel(int level) override;
    /// Centres on `lastLevelClicked`, and forgets that.
    void goToCurrentLevel();

protected:
    void made() override;

private:
    // Becoming ready.
    void loadPacks();
    void onPartLoaded();
    void build();
    void fitToScreen();
    void announce();
    static void startFirstLevelIfDue();

    // Touches.
    void onTouch(TouchEvent& event);
    void follow(Point step);
    void onLevelReleased(MapLevel& button);

    ScreenTable::Ready _onReady;
    Ref<AssetManagerZip> _assets;
    Ref<LocationWindow> _window;
    Ref<FriendChips> _friends; ///< beneath the numbers
    Ref<LevelRoad> _road;
    Ref<CloudCover> _clouds;
    Ref<MapScroller> _scroller;
    Ref<PlayerProgress> _progress; ///< none until it is built
    std::int64_t _startMs = 0;
    int _currentLevel = 0;
    int _openCount = 0;      ///< of locations
    int _partsLoading = 2;   ///< its own packs, and the clouds
    Point _way;              ///< of the touch that is on it now
    bool _isDragged = false; ///< by that touch
};

} // namespace game
